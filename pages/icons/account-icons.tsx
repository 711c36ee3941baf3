import { Icon } from './Icon.tsx';
import { DOWNLOAD_RING, RING } from './outlines.ts';

export const LogoutIcon = () => <Icon box={20} lines="M16 17l5-5-5-5M21 12H9M9 21H5a2 2 0 0 1-2-2V5a2 2 0 0 1 2-2h4" />;

interface FallbackAvatarProps {
  readonly width?: string;
  readonly height?: string;
}

export const FallbackAvatarIcon = ({ width = '24', height = '24' }: FallbackAvatarProps) => (
  <Icon box={20} width={width} height={height} lines={`${RING}M9 10a3 3 0 1 0 6 0 3 3 0 1 0-6 0M6 20a6 5 0 0 1 12 0`} />
);

export const LearnMoreIcon = () => (
  <Icon
    box={20}
    lines="M5.8 2h12.4a2 2 0 0 1 2 2v16a2 2 0 0 1-2 2H5.8a2 2 0 0 1-2-2V4a2 2 0 0 1 2-2zM8.5 8h7M8.5 12.5h7"
  />
);

export const StatusDownloadIcon = () => <Icon box={20} lines={DOWNLOAD_RING} />;

export const ContributeIcon = () => (
  <Icon
    box={20}
    lines="M12 7v14M20 11v8a2 2 0 0 1-2 2H6a2 2 0 0 1-2-2v-8M7.5 7a1 1 0 0 1 0-5A4.8 8 0 0 1 12 7a4.8 8 0 0 1 4.5-5 1 1 0 0 1 0 5M4 7h16a1 1 0 0 1 1 1v2a1 1 0 0 1-1 1h-16a1 1 0 0 1-1-1v-2a1 1 0 0 1 1-1z"
  />
);

export const StatusDiscordIcon = () => (
  <Icon
    box={20}
    lines="M8.5 5Q5.5 5 4 6.5 1.5 11.5 2 17.5 4.5 19.5 7 20l1.5-2.5h7L17 20q2.5-.5 5-2.5.5-6-2-11Q18.5 5 15.5 5l-1 2h-5z"
    shapes="M7.5 12.5a1.5 1.8 0 1 0 3 0 1.5 1.8 0 1 0-3 0M13.5 12.5a1.5 1.8 0 1 0 3 0 1.5 1.8 0 1 0-3 0"
  />
);

export const FeedbackGroupIcon = () => (
  <Icon
    box={20}
    lines="M16 10a2 2 0 0 1-2 2H6.828a2 2 0 0 0-1.414.586l-2.202 2.202A.71.71 0 0 1 2 14.286V4a2 2 0 0 1 2-2h10a2 2 0 0 1 2 2zM20 9a2 2 0 0 1 2 2v10.286a.71.71 0 0 1-1.212.502l-2.202-2.202A2 2 0 0 0 17.172 19H10a2 2 0 0 1-2-2v-1"
  />
);

export const OpenWorkspacePanelIcon = () => (
  <Icon
    box={20}
    lines="M3 9V5a2 2 0 0 1 2-2h4M21 15v4a2 2 0 0 1-2 2h-4M14 3h6a1 1 0 0 1 1 1v6a1 1 0 0 1-1 1h-6a1 1 0 0 1-1-1V4a1 1 0 0 1 1-1zM10 14l-7 7M3 15.5V21h5.5"
  />
);

export const WorkspaceSwitchIcon = () => <Icon box={16} stroke={1.35} lines="M3 8h18l-5-5M21 16H3l5 5" />;
