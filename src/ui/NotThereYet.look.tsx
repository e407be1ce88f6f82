/*
 * Draws the placeholder screen with a short title and with a long one.
 */
import { NotThereYet } from './NotThereYet';

export const Short = () => <NotThereYet title="Devices" />;
export const Long = () => <NotThereYet title="What everybody in this circle can see of you" />;
