/** What is one press away from home. They are small, and hold what stands there while the rest of a screen loads. */
export const nearHome = ['thread/[id]', 'spark/[id]', 'person/[id]', 'glow', 'flare', 'dark', 'send'];
