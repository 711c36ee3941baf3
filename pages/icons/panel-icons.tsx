import { Icon, type Sized } from './Icon.tsx';
import { BUBBLE } from './outlines.ts';

const PIN =
  'm8.46 15.54-3.53 3.53M10.76 9a2 2 0 0 1-2.06.48l-1.89-.62a2 2 0 0 0-2.05.48l-.54.54a1 1 0 0 0 0 1.41l8.49 8.49a1 1 0 0 0 1.41 0l.54-.54a2 2 0 0 0 .48-2.05l-.62-1.9a2 2 0 0 1 .48-2.05l2.66-2.65a1 1 0 0 1 1.41 0 2 2 0 0 0 2.83-2.83L16.24 2.1a2 2 0 0 0-2.83 2.83 1 1 0 0 1 0 1.41z';
const STRUCK_PIN =
  'm12 7.76 1.41-1.42a1 1 0 0 0 0-1.41 2 2 0 0 1 2.83-2.83l5.66 5.66a2 2 0 0 1-2.83 2.83 1 1 0 0 0-1.41 0L16.24 12M4.8 9.31l-.57.57a1 1 0 0 0 0 1.41l8.49 8.49a1 1 0 0 0 1.41 0l.57-.57m-6.23-3.67-3.53 3.53M3.5 3.51 20.5 20.5';

interface PinProps {
  readonly pined?: boolean;
}

/** Shows what a click does: the pin of an expert that is not pinned yet, else the struck-through pin. */
export const PanelPinIcon = ({ pined = false }: PinProps) => <Icon box={20} lines={pined ? STRUCK_PIN : PIN} />;

export const PanelChatBubbleIcon = ({ size = 16 }: Sized) => <Icon box={16} size={size} lines={BUBBLE} />;

export const PanelLockIcon = () => (
  <Icon
    box={16}
    lines="M5 11h14a2 2 0 0 1 2 2v7a2 2 0 0 1-2 2h-14a2 2 0 0 1-2-2v-7a2 2 0 0 1 2-2zM7 11V7a5 5 0 0 1 10 0v4"
  />
);

/** Lies on dark pictures in both themes. */
export const PanelBackChevronIcon = () => <Icon box={20} color="rgb(255 255 255 / 50%)" lines="M15 18l-6-6 6-6" />;

export const PanelClickIcon = () => (
  <Icon box={20} lines="M21 10V5a2 2 0 0 0-2-2H5a2 2 0 0 0-2 2v14a2 2 0 0 0 2 2h5M13 13l9 3.5-4.2 1.3L16.5 22z">
    <path d="M9 12.5H7.5M12.5 9V7.5M9.5 9.5L8.5 8.5" strokeWidth={1.8} />
  </Icon>
);

export const StudioPanelIcon = () => (
  <Icon box={20} lines="M5 3h14a2 2 0 0 1 2 2v14a2 2 0 0 1-2 2h-14a2 2 0 0 1-2-2v-14a2 2 0 0 1 2-2zM15 3v18" />
);

export const PageCodeIcon = () => <Icon box={16} lines="M7 6l-5 6 5 6M17 6l5 6-5 6M14 4l-4 16" />;
