/** Both names, or the user's alone while there is no partner. */
export const pairName = (myName: string, partnerName: string | null | undefined): string =>
  partnerName ? `${myName} and ${partnerName}` : myName;

/** The same where there is little room: of each name its first word. */
export const shortPairName = (...names: [mine: string, partners: string]): string => {
  const [mine = '', partners] = names.map((name) => name.trim().split(/\s+/)[0]);
  return pairName(mine, partners);
};

/** Told once the other one has come. */
export const togetherLine = (partner: { name: string } | null | undefined): string | null =>
  partner ? `You and ${partner.name} are in your couples room now` : null;
