/** The mark on the button that signs in with Google. Nothing else has these colours. */
export const brand = {
  googleBlue: '#4285F4',
  googleGreen: '#34A853',
  googleYellow: '#FBBC05',
  googleRed: '#EA4335',
};

/** The Ayo board. Seeds and counts stand out from the pits, and the pits from the board. */
export const WOOD = {
  light: { board: '#B98352', rim: '#8E5E34', pit: '#6E4524', seed: '#F6EEDF', ink: '#FFF8EC' },
  dark: { board: '#5E4129', rim: '#7A5636', pit: '#2E1F12', seed: '#EFE3CF', ink: '#FFF4E2' },
};
