import { Icon } from './Icon.tsx';
import { TWO_SQUARES } from './outlines.ts';

const SQUARE = 'M5 3h14a2 2 0 0 1 2 2v14a2 2 0 0 1-2 2H5a2 2 0 0 1-2-2V5a2 2 0 0 1 2-2z';
const PLACES = [4, 12, 20];
const NINE_DOTS = PLACES.flatMap((x) => PLACES.map((y) => `M${x - 2} ${y}a2 2 0 1 0 4 0 2 2 0 1 0-4 0`)).join('');

export const ElementDragIcon = () => <Icon box={16} shapes={NINE_DOTS} />;

export const ElementCopyIcon = () => <Icon box={16} lines={`${TWO_SQUARES}M9 12v6M6 15h6`} />;

export const ElementImageIcon = () => (
  <Icon box={16} lines={`${SQUARE}M7 9a2 2 0 1 0 4 0 2 2 0 1 0-4 0M21 15l-3.1-3.1a2 2 0 0 0-2.8 0L6 21`} />
);

export const ElementImageFitIcon = () => (
  <Icon box={16} lines={`${SQUARE}M10 8.5l2-2 2 2M10 15.5l2 2 2-2M8.5 10l-2 2 2 2M15.5 10l2 2-2 2`} />
);
