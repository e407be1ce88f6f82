/** The screens of this folder in one piece, which loads with the first of them and not when the app starts. */
export { InvitePage } from './codes/InvitePage';
export { InvitationsPage } from './joining/InvitationsPage';
export { JoinPage } from './joining/JoinPage';
export { JoinRequestPage } from './joining/JoinRequestPage';
export { CirclesPage } from './manage/CirclesPage';
export { MembersPage } from './manage/MembersPage';
export { NewCircleCodePage } from './manage/NewCircleCodePage';
export { NewCirclePage } from './manage/NewCirclePage';
export { ConnectionsPage } from './people/ConnectionsPage';
export { ScanPage } from './people/ScanPage';
export { PersonPage } from './sheet/PersonPage';
