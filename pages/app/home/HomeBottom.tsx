/** What stands below the composer on the start screen: nothing yet. */
export function HomeBottom() {
  return null;
}
