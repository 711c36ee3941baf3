import { Icon } from './Icon.tsx';

const GREY = 'var(--icon_default_secondary)';

export const MiniChatCloseIcon = () => (
  <Icon box={24} color={GREY} stroke={1.8}>
    <circle cx={12} cy={12} r={11.11} fill="var(--bg_interaction_tertiary_hover)" stroke="none" />
    <path d="M8.67 8.67l6.66 6.66M15.33 8.67l-6.66 6.66" />
  </Icon>
);

export const MiniChatMaximizeIcon = () => (
  <Icon
    box={24}
    color={GREY}
    lines="M21 9V6a2 2 0 0 0-2-2H4a2 2 0 0 0-2 2v10c0 1.1.9 2 2 2h4M14 13h6a2 2 0 0 1 2 2v3a2 2 0 0 1-2 2h-6a2 2 0 0 1-2-2v-3a2 2 0 0 1 2-2zM6 11V8h3"
  />
);

export const MiniChatNewChatIcon = () => (
  <Icon
    box={24}
    color={GREY}
    lines="M12 3H5a2 2 0 0 0-2 2v14a2 2 0 0 0 2 2h14a2 2 0 0 0 2-2v-7M18.375 2.625a1 1 0 0 1 3 3l-9.013 9.014a2 2 0 0 1-.853.505l-2.873.84a.5.5 0 0 1-.62-.62l.84-2.873a2 2 0 0 1 .506-.852z"
  />
);

export const MiniChatScreenshotIcon = () => (
  <Icon
    box={16}
    stroke={1.4}
    color="var(--icon_default_primary)"
    lines="M6 2v14a2 2 0 0 0 2 2h14M18 22V8a2 2 0 0 0-2-2H2"
  />
);
