import { Icon, type Sized, type Styled } from './Icon.tsx';
import { ARROW_LEFT, CHEVRON_DOWN, CHEVRON_RIGHT, CHEVRON_UP } from './outlines.ts';

interface ChevronProps extends Sized, Styled {
  /** In units of the view box, 16 by 16. */
  readonly strokeWidth?: number;
}

/** Points up; callers turn it. */
export const ChevronIcon = ({ size = 16, className, strokeWidth = 1.35 }: ChevronProps) => (
  <Icon box={16} size={size} className={className} stroke={strokeWidth} lines={CHEVRON_UP} />
);

export const ChevronRightIcon = ({ size = 16, className }: Sized & Styled) => (
  <Icon box={16} size={size} className={className} color="var(--text_default_secondary)" lines={CHEVRON_RIGHT} />
);

export const ExpandChevronIcon = ({ className }: Styled) => (
  <Icon box={20} className={className} stroke={1.6875} lines={CHEVRON_DOWN} />
);

export const CollapseChevronIcon = ({ className }: Styled) => (
  <Icon box={20} className={className} stroke={1.6875} lines={CHEVRON_UP} />
);

export const DisclosureChevronIcon = () => <Icon box={12} stroke={1.5} lines={CHEVRON_DOWN} />;

export const SelectArrowIcon = () => <Icon box={16} stroke={1.6} color="#A9A9A9" lines="M4.5 8l7.5 7.5L19.5 8" />;

export const CaretDownIcon = () => (
  <Icon
    box={16}
    color="#C1C5CB"
    shapes="M5.6 8h12.8a1.5 1.5 0 0 1 1.1 2.5l-6.4 7a1.5 1.5 0 0 1-2.2 0l-6.4-7A1.5 1.5 0 0 1 5.6 8z"
  />
);

export const BackChevronIcon = ({ size = 20 }: Sized) => (
  <Icon box={20} size={size} stroke={2} lines="M16 4l-8 8 8 8" />
);

export const BackHomeChevronIcon = () => <Icon box={8} stroke={1.2} color="#194132" lines={CHEVRON_RIGHT} />;

export const BackArrowIcon = ({ className }: Styled) => (
  <Icon box={14} className={className} stroke={1.5} lines={ARROW_LEFT} />
);

export const NavigateBackIcon = ({ className }: Styled) => <Icon box={20} className={className} lines={ARROW_LEFT} />;

export const ReloadIcon = ({ className }: Styled) => (
  <Icon box={20} className={className} lines="M21 12a9 9 0 1 1-9-9c2.52 0 4.93 1 6.74 2.74L21 8M21 3v5h-5" />
);

/** The counterpart of `ToolBackArrowIcon`. */
export const NextArrowIcon = () => (
  <Icon box={14} stroke={1.12292}>
    <path d="M5 12h14M12 5l7 7-7 7" strokeLinecap="butt" />
  </Icon>
);

export const ScrollArrowIcon = ({ className }: Styled) => (
  <Icon box={16} className={className} lines="M12 5v14M19 12l-7 7-7-7" />
);
