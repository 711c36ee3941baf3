import type { ReactElement } from 'react';

import { type Coloured, Icon, type Sized, type Styled } from './Icon.tsx';
import { CHECK, FOLDED_SHEET, GLOBE, PLUG, RING } from './outlines.ts';
import { Picture } from './Picture.tsx';

interface SelectionCircleProps extends Styled {
  readonly checked?: boolean;
}

export const SelectionCircleIcon = ({ checked, className }: SelectionCircleProps) => (
  <Icon box={16} className={className} color="var(--icon_default_primary)">
    {checked ? (
      <>
        <path
          d="M.83 12a11.17 11.17 0 1 0 22.34 0 11.17 11.17 0 1 0-22.34 0"
          fill="var(--icon_default_primary)"
          stroke="none"
        />
        <path d="M7 12.3l3.5 3.5L17 9" stroke="var(--text_default_inverted)" />
      </>
    ) : (
      <path d="M1.67 12a10.33 10.33 0 1 0 20.66 0 10.33 10.33 0 1 0-20.66 0" strokeWidth={1.67} />
    )}
  </Icon>
);

export const PendingRingIcon = ({ size = 16, className }: Sized & Styled) => (
  <Icon box={16} size={size} className={className} stroke={1} color="var(--text_default_secondary)" lines={RING} />
);

export const ConfiguredCheckIcon = ({ size = 16, className }: Sized & Styled) => (
  <Icon box={16} size={size} className={className} stroke={1.5} color="var(--icon_status_success)" lines={CHECK} />
);

export const WarningIcon = ({ color = '#FE3666' }: Coloured) => (
  <Icon box={16} color={color}>
    <path d="M13.73 4a2 2 0 0 0-3.46 0l-8 14A2 2 0 0 0 4 21h16a2 2 0 0 0 1.73-3Z" fill={color} />
    <path d="M12 9v4M12 17h.01" stroke="#F9F9F9" />
  </Icon>
);

export const InfoIcon = ({ size = 12, className }: Sized & Styled) => (
  <Icon
    box={12}
    size={size}
    className={className}
    stroke={1.05}
    lines="M2 12a10 10 0 1 0 20 0 10 10 0 1 0-20 0M12 16v-4M12 8h.01"
  />
);

export const InfoFilledIcon = () => (
  <Icon box={16} stroke={1.5} color="#A9A9A9" lines="M2 12a10 10 0 1 0 20 0 10 10 0 1 0-20 0M12 16v-4M12 8h.01" />
);

export const McpIcon = ({ size = 20 }: Sized) => <Icon box={20} size={size} lines={PLUG} />;

export const KeyIcon = ({ color }: Coloured) => (
  <Icon
    box={20}
    color={color}
    stroke={1.67}
    lines="M2 15.5a5.5 5.5 0 1 0 11 0 5.5 5.5 0 1 0-11 0M11.5 11.5L21 2M15.5 7.5l3.5 3.5M18.5 4.5l3 3"
  />
);

export const ScheduleIcon = ({ className }: Styled) => (
  <Icon
    box={20}
    className={className}
    lines="M4 13a8 8 0 1 0 16 0 8 8 0 1 0-16 0M5 3 2 6M22 6l-3-3M6.38 18.7 4 21M17.64 18.67 20 21M9 13l2 2 4-4"
  />
);

export const RunHistoryIcon = () => (
  <Icon box={18} lines="M3 12a9 9 0 1 0 9-9 9.75 9.75 0 0 0-6.74 2.74L3 8M3 3v5h5M12 7v5l4 2" />
);

export const TeamIcon = () => (
  <Icon
    box={20}
    lines="M16 21v-2a4 4 0 0 0-4-4H6a4 4 0 0 0-4 4v2M16 3.128a4 4 0 0 1 0 7.744M22 21v-2a4 4 0 0 0-3-3.87M5 7a4 4 0 1 0 8 0 4 4 0 1 0-8 0"
  />
);

export const ContactIcon = () => (
  <Icon
    box={20}
    lines="M16 10a2 2 0 0 1-2 2H6.828a2 2 0 0 0-1.414.586l-2.202 2.202A.71.71 0 0 1 2 14.286V4a2 2 0 0 1 2-2h10a2 2 0 0 1 2 2zM20 9a2 2 0 0 1 2 2v10.286a.71.71 0 0 1-1.212.502l-2.202-2.202A2 2 0 0 0 17.172 19H10a2 2 0 0 1-2-2v-1"
  />
);

export const DocsIcon = () => <Icon box={20} lines={`${FOLDED_SHEET}M8 13h8M8 17h8`} />;

export const FilesIcon = () => (
  <Icon box={16} lines={`${FOLDED_SHEET}M7.5 12.5l1 1 2-2M13.5 12.5H16M7.5 17.5l1 1 2-2M13.5 17.5H16`} />
);

export const DetailsIcon = () => (
  <Icon
    box={16}
    lines="M2.992 16.342a2 2 0 0 1 .094 1.167l-1.065 3.29a1 1 0 0 0 1.236 1.168l3.413-.998a2 2 0 0 1 1.099.092 10 10 0 1 0-4.777-4.719M8 12h.01M12 12h.01M16 12h.01"
  />
);

export const SharedTaskIcon = () => (
  <Icon
    box={16}
    stroke={1.4}
    lines="M12 6.5a4 4 0 0 0-4-3H3a1 1 0 0 0-1 1V17a1 1 0 0 0 1 1h5.5M12 6.5a4 4 0 0 1 4-3h5a1 1 0 0 1 1 1V10M12 6.5V11M13 16.5a3.5 3.5 0 1 0 7 0 3.5 3.5 0 1 0-7 0M19.2 19.2L22 22"
  />
);

export const WebsiteIcon = () => <Icon box={16} lines={GLOBE} />;

/** Glyphs for the kind of page element that was picked, by `DomTagKind`. */
export const DomTagKindIcons: Readonly<Record<'text' | 'other', ReactElement>> = {
  text: <Icon box={16} lines="M12 4v16M4 7V5a1 1 0 0 1 1-1h14a1 1 0 0 1 1 1v2M9 20h6" />,
  other: <Icon box={16} lines="M5 3h14a2 2 0 0 1 2 2v14a2 2 0 0 1-2 2h-14a2 2 0 0 1-2-2v-14a2 2 0 0 1 2-2zM3 9h6V3" />,
};

export const UidLabelIcon = () => <Icon box={20} lines="M1 7v6a3 3 0 0 0 6 0V7M11 7v10M15 7h3a5 5 0 0 1 0 10h-3z" />;

export const ColonIcon = () => (
  <Picture box={[2, 8]}>
    <path d="M1 1h0M1 7h0" stroke="currentColor" strokeWidth={2} strokeLinecap="round" />
  </Picture>
);

export const QuoteMarkIcon = () => (
  <Icon box={24} color="#EAEAEA">
    <path
      d="M16 3a2 2 0 0 0-2 2v6a2 2 0 0 0 2 2 1 1 0 0 1 1 1v1a2 2 0 0 1-2 2 1 1 0 0 0-1 1v2a1 1 0 0 0 1 1 6 6 0 0 0 6-6V5a2 2 0 0 0-2-2zM5 3a2 2 0 0 0-2 2v6a2 2 0 0 0 2 2 1 1 0 0 1 1 1v1a2 2 0 0 1-2 2 1 1 0 0 0-1 1v2a1 1 0 0 0 1 1 6 6 0 0 0 6-6V5a2 2 0 0 0-2-2z"
      fill="#EAEAEA"
      stroke="none"
      transform="rotate(180 12 12)"
    />
  </Icon>
);
