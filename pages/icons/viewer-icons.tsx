import { Icon, type Sized } from './Icon.tsx';

export const ZoomInIcon = ({ size = 20 }: Sized) => (
  <Icon box={20} size={size} lines="M3 11a8 8 0 1 0 16 0 8 8 0 1 0-16 0M21 21L16.65 16.65M11 8L11 14M8 11L14 11" />
);

export const ZoomOutIcon = ({ size = 20 }: Sized) => (
  <Icon box={20} size={size} lines="M3 11a8 8 0 1 0 16 0 8 8 0 1 0-16 0M21 21L16.65 16.65M8 11L14 11" />
);

export const EnterFullscreenIcon = ({ size = 20 }: Sized) => (
  <Icon
    box={20}
    size={size}
    lines="M8 3H5a2 2 0 0 0-2 2v3M21 8V5a2 2 0 0 0-2-2h-3M3 16v3a2 2 0 0 0 2 2h3M16 21h3a2 2 0 0 0 2-2v-3"
  />
);

export const ExitFullscreenIcon = ({ size = 20 }: Sized) => (
  <Icon
    box={20}
    size={size}
    lines="M8 3v3a2 2 0 0 1-2 2H3M21 8h-3a2 2 0 0 1-2-2V3M3 16h3a2 2 0 0 1 2 2v3M16 21v-3a2 2 0 0 1 2-2h3"
  />
);

export const RetryIcon = ({ size = 20 }: Sized) => (
  <Icon box={20} size={size} lines="M3 12a9 9 0 1 0 9-9 9.75 9.75 0 0 0-6.74 2.74L3 8M3 3v5h5" />
);

export const ErrorCircleIcon = ({ size = 48 }: Sized) => (
  <Icon box={20} size={size} lines="M2 12a10 10 0 1 0 20 0 10 10 0 1 0-20 0M12 8L12 12M12 16L12.01 16" />
);

export const LogRefreshIcon = () => (
  <Icon box={16} lines="M21 12a9 9 0 1 1-9-9c2.52 0 4.93 1 6.74 2.74L21 8M21 3v5h-5" />
);
