/*
 * Shows four of the route states with sample titles, one for each export.
 */
import { NoCircle, NotHere, NotYours, Waiting } from './routeStates';

export const Loading = () => <Waiting title="Chat" label="Loading chat" />;
export const Left = () => <NotYours title="Calendar" />;
export const Without = () => <NoCircle title="Games" />;
export const Gone = () => <NotHere title="Date" />;
