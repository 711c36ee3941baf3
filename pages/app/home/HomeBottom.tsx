export function HomeBottom() {
  return null;
}
