/** Draws nothing that could be scanned, but looks like it: corners as every QR code has them, and dots. */
export function codePicture(): string {
  const isCorner = (x: number, y: number) => (x < 8 && y < 8) || (x > 16 && y < 8) || (x < 8 && y > 16);
  const dots = Array.from({ length: 625 }, (_, index) => [index % 25, Math.floor(index / 25)] as const)
    .filter(([x, y]) => !isCorner(x, y) && (x * x * 7 + y * 13 + x * y * 5) % 9 < 4)
    .map(([x, y]) => `M${x} ${y}h1v1h-1z`);
  const corners = ['0 0', '18 0', '0 18'].map((at) => `M${at}m.5 .5h6v6h-6z`);
  const centres = ['2 2', '20 2', '2 20'].map((at) => `M${at}h3v3h-3z`);
  return `<svg xmlns="http://www.w3.org/2000/svg" class="qrcode" style="display: block" role="img" aria-label="QR code" viewBox="-1 -1 27 27"><path fill="#fff" d="M-1-1h27v27H-1z"/>
    <path d="${dots.join('')}${centres.join('')}"/><path fill="none" stroke="#000" d="${corners.join('')}"/></svg>`;
}
