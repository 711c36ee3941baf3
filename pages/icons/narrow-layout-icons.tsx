import { Icon } from './Icon.tsx';
import { Picture } from './Picture.tsx';

export const ComposerExpandIcon = () => (
  <Icon box={24} stroke={2} color="var(--text_default_secondary)" lines="M14 4h6v6M4 14v6h6" />
);

export const ComposerCollapseIcon = () => (
  <Icon box={24} stroke={2} color="var(--text_default_secondary)" lines="M14 4v6h6M4 14h6v6" />
);

export const MobileMenuIcon = () => (
  <Picture box={24}>
    <path d="M4.25 6h12M4.25 12h15.5M4.25 18h12" stroke="currentColor" strokeWidth={2.5} strokeLinecap="round" />
  </Picture>
);
