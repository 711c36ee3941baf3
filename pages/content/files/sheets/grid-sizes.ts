/** All measures of the grid at a zoom in percent, in whole pixels. */
export function gridSizes(zoom: number) {
  const scale = (pixels: number) => Math.round((pixels * zoom) / 100);
  return {
    scale,
    header: scale(24),
    row: scale(22),
    rowNumber: scale(42),
    leastColumn: scale(80),
    font: scale(13),
    headerFont: scale(12),
    padding: [scale(2), scale(6)],
  } as const;
}
