/** Both names, or the user's alone while there is no partner. */
export const pairName = (myName: string, partnerName: string | null | undefined): string =>
  partnerName ? `${myName} and ${partnerName}` : myName;
