import { NotHere } from '@/ui/routeStates';

// Old links still lead to these addresses. Each says that there is nothing, and offers the way back.
export const CodeScreen = () => <NotHere title="Sign in" />;
export const PhoneScreen = () => <NotHere title="Sign in" />;
export const ConstellationScreen = () => <NotHere title="Circle" />;
export const EventScreen = () => <NotHere title="Date" />;
export const JoinConflictScreen = () => <NotHere title="Join a circle" />;
export const LockScreen = () => <NotHere title="Lock screen" line="Nothing here yet." />;
/** For any address that leads nowhere. Without it the router shows a page of its own, past the route guard. */
export const UnknownScreen = () => <NotHere title="Link" />;
