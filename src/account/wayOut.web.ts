/** A page loads its screens when they open, but signing out has to work without a network: it wipes, and it leads on. */
export function loadWayOut() {
  import('@/couples/secret/wipeSecretData').catch(() => {});
  import('@/screens/welcome').catch(() => {});
}
