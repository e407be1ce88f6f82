/** What people in a chat say most, to be sent with one press. */
export const QUICK_REPLIES = ["I'm home", 'On my way', 'Running late', 'Call me?'] as const;
