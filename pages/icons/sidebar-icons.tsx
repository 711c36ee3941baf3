import { Icon } from './Icon.tsx';
import { MAGNIFIER } from './outlines.ts';
import { Picture } from './Picture.tsx';

const SIDE_BAR = 'M5 3h14a2 2 0 0 1 2 2v14a2 2 0 0 1-2 2h-14a2 2 0 0 1-2-2v-14a2 2 0 0 1 2-2zM9 3v18';

export const SidebarNewTaskIcon = () => <Icon box={20} lines="M2 12a10 10 0 1 0 20 0 10 10 0 1 0-20 0M8 12h8M12 8v8" />;

export const SidebarSearchIcon = () => <Icon box={20} lines={MAGNIFIER} />;

export const SidebarGalleryIcon = () => (
  <Icon
    box={20}
    stroke={1.4}
    lines="M4 3h5a1 1 0 0 1 1 1v5a1 1 0 0 1-1 1h-5a1 1 0 0 1-1-1v-5a1 1 0 0 1 1-1zM15 3h5a1 1 0 0 1 1 1v5a1 1 0 0 1-1 1h-5a1 1 0 0 1-1-1v-5a1 1 0 0 1 1-1zM15 14h5a1 1 0 0 1 1 1v5a1 1 0 0 1-1 1h-5a1 1 0 0 1-1-1v-5a1 1 0 0 1 1-1zM4 14h5a1 1 0 0 1 1 1v5a1 1 0 0 1-1 1h-5a1 1 0 0 1-1-1v-5a1 1 0 0 1 1-1z"
  />
);

export const SidebarExpertsIcon = () => (
  <Icon
    box={20}
    lines="M4.5 2C6.5 4 9 4.5 12 4.5S17.5 4 19.5 2C20.6 4 21 6 21 8v3.5a9 9 0 0 1-18 0V8c0-2 .4-4 1.5-6zM5.9 9.5a2.6 2.6 0 1 0 5.2 0 2.6 2.6 0 1 0-5.2 0M12.9 9.5a2.6 2.6 0 1 0 5.2 0 2.6 2.6 0 1 0-5.2 0M12 12.5v1M20.2 15c-3.5-.3-6 1.7-6.2 5M6 23h12"
  />
);

export const SidebarExpandIcon = () => <Icon box={20} lines={SIDE_BAR} />;

export const SidebarCollapseIcon = () => <Icon box={20} color="var(--text_default_tertiary)" lines={SIDE_BAR} />;

export const SidebarOpenExternalIcon = () => (
  <Icon box={16} lines="M21 13v6a2 2 0 0 1-2 2H5a2 2 0 0 1-2-2V5a2 2 0 0 1 2-2h6M21 3l-9 9M15 3h6v6" />
);

const KEYCAP = { stroke: '#A9A9A9', strokeWidth: 0.888889, strokeLinecap: 'round', strokeLinejoin: 'round' } as const;

export const SidebarCommandKeyIcon = () => (
  <Picture box={16}>
    <g {...KEYCAP}>
      <rect x={0.444} y={0.444} width={15.111} height={15.111} rx={3.111} />
      <path
        d="M15 6v12a3 3 0 1 0 3-3H6a3 3 0 1 0 3 3V6a3 3 0 1 0-3 3h12a3 3 0 1 0-3-3"
        transform="translate(3.6 3.6) scale(.367)"
        strokeWidth={2.4}
      />
    </g>
  </Picture>
);

export const SidebarCtrlKeyIcon = () => (
  <Picture box={[32, 16]}>
    <g {...KEYCAP}>
      <rect x={0.444} y={0.444} width={31.111} height={15.111} rx={3.111} />
      <path
        d="M11.2 6.2a2.6 2.6 0 1 0 0 3.6M13.8 4.4v5.2q0 1.4 1.4 1.4M12.8 6.6h2.4M17.6 11V6.6M17.6 8.4q.2-1.8 2-1.8M22 4.4V11"
        strokeWidth={1.1}
      />
    </g>
  </Picture>
);

export const SidebarKKeyIcon = () => (
  <Picture box={16}>
    <g {...KEYCAP}>
      <rect x={0.444} y={0.444} width={15.111} height={15.111} rx={3.111} />
      <path d="M5.9 4.8v6.4M10.4 4.8 5.9 9M7.7 7.4l2.9 3.8" strokeWidth={1.1} />
    </g>
  </Picture>
);
