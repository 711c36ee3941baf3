import { type Coloured, Icon, type Sized } from './Icon.tsx';
import { BUBBLE, CROSS, EYE } from './outlines.ts';
import { Picture } from './Picture.tsx';

export const UtilitySlidersIcon = () => (
  <Icon box={16} lines="M14 17H5M19 7h-9M14 17a3 3 0 1 0 6 0 3 3 0 1 0-6 0M4 7a3 3 0 1 0 6 0 3 3 0 1 0-6 0" />
);

interface EyeProps extends Sized, Coloured {
  readonly isVisible?: boolean;
}

export const UtilityEyeIcon = ({ isVisible, size = 20, color }: EyeProps) => (
  <Icon
    box={16}
    size={size}
    color={color}
    stroke={1.35}
    lines={
      isVisible
        ? EYE
        : 'M10.733 5.076a10.744 10.744 0 0 1 11.205 6.575 1 1 0 0 1 0 .696 10.8 10.8 0 0 1-1.444 2.49M14.084 14.158a3 3 0 0 1-4.242-4.242M17.479 17.499a10.75 10.75 0 0 1-15.417-5.151 1 1 0 0 1 0-.696 10.75 10.75 0 0 1 4.446-5.143M2 2l20 20'
    }
  />
);

interface ChevronPairProps {
  readonly expanded?: boolean;
}

export const UtilityChevronPairIcon = ({ expanded }: ChevronPairProps) => (
  <Picture box={expanded ? [8, 16] : [8, 15]}>
    <path
      d={expanded ? 'M1 2l3 3 3-3M1 14l3-3 3 3' : 'M1 5l3-3 3 3M1 10l3 3 3-3'}
      stroke="currentColor"
      strokeWidth={1.2}
      strokeLinecap="round"
      strokeLinejoin="round"
    />
  </Picture>
);

export const UtilityMagicPencilIcon = () => (
  <Icon
    box={24}
    lines="M21.174 6.812a1 1 0 0 0-3.986-3.987L3.842 16.174a2 2 0 0 0-.5.83l-1.321 4.352a.5.5 0 0 0 .623.622l4.353-1.32a2 2 0 0 0 .83-.497zM15 5l4 4"
    shapes="M6 1l1.2 2.8L10 5 7.2 6.2 6 9 4.8 6.2 2 5l2.8-1.2z"
  />
);

export const UtilityPlayCircleIcon = () => (
  <Icon
    box={20}
    lines="M9 9.003a1 1 0 0 1 1.517-.859l4.997 2.997a1 1 0 0 1 0 1.718l-4.997 2.997A1 1 0 0 1 9 14.996zM2 12a10 10 0 1 0 20 0 10 10 0 1 0-20 0"
  />
);

export const UtilityPlayIcon = () => (
  <Icon box={20} lines="M5 5a2 2 0 0 1 3.008-1.728l11.997 6.998a2 2 0 0 1 .003 3.458l-12 7A2 2 0 0 1 5 19z" />
);

export const UtilityPauseCircleIcon = () => (
  <Icon box={20} lines="M2 12a10 10 0 1 0 20 0 10 10 0 1 0-20 0M10 15L10 9M14 15L14 9" />
);

export const UtilityChatBubbleIcon = () => <Icon box={20} lines={BUBBLE} />;

export const UtilityInsertArrowIcon = ({ color = 'var(--icon_default_secondary)' }: Coloured) => (
  <Icon box={16} color={color} lines="M7 17V7h10M17 17 7 7" />
);

export const UtilitySmallCloseIcon = () => <Icon box={14} lines={CROSS} />;

interface ExpandArrowsProps extends Sized {
  readonly isExpanded?: boolean;
}

export const UtilityExpandArrowsIcon = ({ isExpanded, size = 20 }: ExpandArrowsProps) => (
  <Icon
    box={20}
    size={size}
    lines={isExpanded ? 'M14 10l7-7M20 10h-6V4M3 21l7-7M4 14h6v6' : 'M15 3h6v6M21 3l-7 7M3 21l7-7M9 21H3v-6'}
  />
);

export const UtilityDraftIcon = ({ size = 16 }: Sized) => (
  <Icon
    box={16}
    size={size}
    color="#ADADAD"
    stroke={1.35}
    lines="M22 12 16 12 14 15 10 15 8 12 2 12M5.45 5.11 2 12v6a2 2 0 0 0 2 2h16a2 2 0 0 0 2-2v-6l-3.45-6.89A2 2 0 0 0 16.76 4H7.24a2 2 0 0 0-1.79 1.11"
  />
);
