/** In pixels: enough to find the words and lines of a drawing. */
const SIDE = 128;
/** Of 255. */
const HARDLY_SEEN = 32;
const LIGHT = 150;

/**
 * Whether all that is drawn in a picture is light, so that it would vanish on a light ground. Pictures of some other sites
 * can't be looked into: they count as dark.
 */
export function isLight(picture: HTMLImageElement): boolean {
  const canvas = new OffscreenCanvas(SIDE, SIDE).getContext('2d');
  if (!canvas) return false;
  try {
    canvas.drawImage(picture, 0, 0, SIDE, SIDE);
    const { data } = canvas.getImageData(0, 0, SIDE, SIDE);
    for (let at = 0; at < data.length; at += 4) {
      const [red = 0, green = 0, blue = 0, cover = 0] = data.subarray(at, at + 4);
      if (cover > HARDLY_SEEN && 0.3 * red + 0.59 * green + 0.11 * blue < LIGHT) return false;
    }
    return true;
  } catch {
    return false;
  }
}
