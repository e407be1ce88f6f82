/** The sum of one figure over all rows, and the first row where it is highest; null when it never is above 0. */
export function summarise<Key extends string, Row extends Record<Key, number>>(rows: readonly Row[], key: Key) {
  let total = 0;
  let peak: Row | null = null;
  for (const row of rows) {
    total += row[key];
    if (row[key] > (peak?.[key] ?? 0)) peak = row;
  }
  return { total, peak };
}
