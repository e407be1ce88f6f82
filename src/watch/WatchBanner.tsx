/** Says that somebody is waiting to watch together. Nobody can until the app has a watch room. */
export function WatchBanner() {
  return null;
}
