import { type Coloured, Icon, type Sized, type Styled } from './Icon.tsx';
import { CROSS, DOTS, DOWNLOAD_RING, EYE, MAGNIFIER, PENCIL, RING, TWO_SQUARES } from './outlines.ts';

export const EditIcon = ({ size = 20 }: Sized) => <Icon box={20} size={size} lines={PENCIL} />;

export const RenameIcon = () => <Icon box={16} lines={PENCIL} />;

export const EditNameIcon = () => <Icon box={[16, 17]} stroke={1.5} color="#A9A9A9" lines={PENCIL} />;

export const EditLineIcon = () => (
  <Icon
    box={16}
    lines="M13 21h8M15 5l4 4M21.174 6.812a1 1 0 0 0-3.986-3.987L3.842 16.174a2 2 0 0 0-.5.83l-1.321 4.352a.5.5 0 0 0 .623.622l4.353-1.32a2 2 0 0 0 .83-.497z"
  />
);

export const SelectElementIcon = () => (
  <Icon
    box={16}
    stroke={1.5}
    lines="M12.034 12.681a.498.498 0 0 1 .647-.647l9 3.5a.5.5 0 0 1-.033.943l-3.444 1.068a1 1 0 0 0-.66.66l-1.067 3.443a.5.5 0 0 1-.943.033zM5 3a2 2 0 0 0-2 2M19 3a2 2 0 0 1 2 2M5 21a2 2 0 0 1-2-2M9 3h1M9 21h2M14 3h1M3 9v1M21 9v2M3 14v1"
  />
);

export const CopyIcon = () => <Icon box={20} lines={TWO_SQUARES} />;

export const DuplicateIcon = ({ size = 20 }: Sized) => <Icon box={20} size={size} lines={TWO_SQUARES} />;

export const CodeCopyIcon = () => (
  <Icon box={16}>
    <path d={TWO_SQUARES} opacity={0.9} />
  </Icon>
);

export const DeleteIcon = ({ size = 20, color = 'var(--icon_status_error)' }: Sized & Coloured) => (
  <Icon
    box={20}
    size={size}
    color={color}
    lines="M10 11v6M14 11v6M19 6v14a2 2 0 0 1-2 2H7a2 2 0 0 1-2-2V6M3 6h18M8 6V4a2 2 0 0 1 2-2h4a2 2 0 0 1 2 2v2"
  />
);

export const AddIcon = ({ size = 20 }: Sized) => <Icon box={16} size={size} lines="M5 12h14M12 5v14" />;

export const RevertIcon = () => (
  <Icon box={20} lines="M9 14 4 9l5-5M4 9h10.5a5.5 5.5 0 0 1 5.5 5.5 5.5 5.5 0 0 1-5.5 5.5H11" />
);

export const ShareIcon = ({ size = 20 }: Sized) => (
  <Icon
    box={20}
    size={size}
    lines="M20 14v5a2 2 0 0 1-2 2H5a2 2 0 0 1-2-2V6a2 2 0 0 1 2-2h4M9 15c0-5 4-8 12-8M16.5 2.5L21 7l-4.5 4.5"
  />
);

export const LinkIcon = ({ size = 20 }: Sized) => (
  <Icon
    box={20}
    size={size}
    lines="M11 6l1.5-1.5a5 5 0 0 1 8.415 3.51A5 5 0 0 1 19.5 11.5L18 13M13 18l-1.5 1.5a5 5 0 0 1-8.415-3.51A5 5 0 0 1 4.5 12.5L6 11M9 15l6-6"
  />
);

export const UnlinkIcon = () => (
  <Icon box={[16, 17]} lines="M11 6l1.5-1.5a5 5 0 0 1 7 7L18 13M13 18l-1.5 1.5a5 5 0 0 1-7-7L6 11M4 4l16 16" />
);

export const PublishIcon = () => (
  <Icon
    box={16}
    stroke={1.1}
    lines="M10.03 15.76a3 3 0 0 0-1.8-1.8l-5.71-2.08a1 1 0 0 1 .1-1.8l17-7a1 1 0 0 1 1.3 1.3l-7 17a1 1 0 0 1-1.86-.04zM20.7 3.3 9.34 14.66"
  />
);

export const OpenInNewWindowIcon = ({ size = 20 }: Sized) => (
  <Icon
    box={20}
    size={size}
    lines="M21 11V6a2 2 0 0 0-2-2H5a2 2 0 0 0-2 2v12a2 2 0 0 0 2 2h6M3 9h18M14 14l7 7M21 15.5V21h-5.5"
  />
);

export const ExportIcon = () => (
  <Icon box={17} cover={1.2} stroke={1.5} lines="M12 3v12M17 8l-5-5-5 5M21 15v4a2 2 0 0 1-2 2H5a2 2 0 0 1-2-2v-4" />
);

export const ContinueWithAgentIcon = () => (
  <Icon box={18} stroke={1.5} lines="M5 5l7 7M12 12l-7 7M13 5l7 7M20 12l-7 7" />
);

export const DownloadIcon = () => <Icon box={16} lines={DOWNLOAD_RING} />;

export const DownloadAppIcon = () => <Icon box={18} cover={1.09} lines={DOWNLOAD_RING} />;

export const AttachIcon = () => (
  <Icon
    box={16}
    lines="M16 6l-8.414 8.586a2 2 0 0 0 2.829 2.829l8.414-8.586a4 4 0 1 0-5.657-5.657l-8.379 8.551a6 6 0 1 0 8.485 8.485l8.379-8.551"
  />
);

export const ViewIcon = () => <Icon box={16} stroke={1.25} lines={EYE} />;

export const SearchIcon = () => <Icon box={20} lines={MAGNIFIER} />;

export const SettingsIcon = ({ size = 20 }: Sized) => (
  <Icon
    box={20}
    size={size}
    lines="M21 16V8a2 2 0 0 0-1-1.73l-7-4a2 2 0 0 0-2 0l-7 4A2 2 0 0 0 3 8v8a2 2 0 0 0 1 1.73l7 4a2 2 0 0 0 2 0l7-4A2 2 0 0 0 21 16M9 12a3 3 0 1 0 6 0 3 3 0 1 0-6 0"
  />
);

export const FullscreenIcon = () => (
  <Icon
    box={[12, 13]}
    stroke={1.2}
    color="#F8F8F8"
    lines="M8 3H5a2 2 0 0 0-2 2v3M21 8V5a2 2 0 0 0-2-2h-3M3 16v3a2 2 0 0 0 2 2h3M16 21h3a2 2 0 0 0 2-2v-3"
  />
);

export const GoToIcon = ({ className }: Styled) => (
  <Icon
    box={16}
    className={className}
    lines="M5 3h14a2 2 0 0 1 2 2v14a2 2 0 0 1-2 2h-14a2 2 0 0 1-2-2v-14a2 2 0 0 1 2-2zM8 12h8M12 16l4-4-4-4"
  />
);

export const DismissIcon = ({ size = 30 }: Sized) => <Icon box={30} size={size} lines={CROSS} />;

const WIDE_CROSS = 'M21 3 3 21M3 3l18 18';

export const ModalCloseIcon = () => <Icon box={20} lines={WIDE_CROSS} />;

export const FadedCloseIcon = () => (
  <Icon box={20}>
    <path d={WIDE_CROSS} opacity={0.9} />
  </Icon>
);

export const SmallCloseIcon = () => <Icon box={16} lines="M19.5 4.5l-15 15M4.5 4.5l15 15" />;

export const RemoveInviteeIcon = () => <Icon box={20} color="#A9A9A9" lines={CROSS} />;

/** A quiet cross that stays grey under the pointer. */
export const GrayGlyphIcon = ({ size = 16 }: Sized) => <Icon box={16} size={size} color="#ADADAD" lines={CROSS} />;

export const ClearCircleIcon = ({ size = 16 }: Sized) => (
  <Icon
    box={16}
    size={size}
    shapes={`${RING}M13.56 12L15.75 14.19A1.1 1.1 0 0 1 14.19 15.75L12 13.56L9.81 15.75A1.1 1.1 0 0 1 8.25 14.19L10.44 12L8.25 9.81A1.1 1.1 0 0 1 9.81 8.25L12 10.44L14.19 8.25A1.1 1.1 0 0 1 15.75 9.81z`}
  />
);

export const MoreIcon = () => <Icon box={18} shapes={DOTS} />;

export const GreyMoreIcon = () => <Icon box={20} color="#ADADAD" shapes={DOTS} />;
