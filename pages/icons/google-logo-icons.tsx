import { Icon } from './Icon.tsx';
import { Picture } from './Picture.tsx';
import { PRODUCT_MARK } from './product-mark.ts';

export const GoogleGLogoIcon = () => (
  <Picture box={[21, 20]}>
    <path
      d="M17.821 10.14c0-.614-.05-1.063-.158-1.528h-7.017v2.774h4.12c-.084.69-.532 1.727-1.529 2.425l-.014.093 2.219 1.719.154.015c1.411-1.304 2.225-3.222 2.225-5.498"
      fill="#4285F4"
    />
    <path
      d="M10.646 17.448c2.018 0 3.712-.664 4.95-1.81l-2.359-1.827c-.631.44-1.478.747-2.591.747-1.977 0-3.654-1.303-4.252-3.106l-.088.008L4 13.245l-.03.084a7.47 7.47 0 0 0 6.677 4.12"
      fill="#34A853"
    />
    <path
      d="M6.394 11.452a4.6 4.6 0 0 1-.25-1.478c0-.515.092-1.013.242-1.478l-.005-.1-2.336-1.813-.076.036c-.507 1.013-.797 2.151-.797 3.355s.29 2.342.797 3.355z"
      fill="#FBBC05"
    />
    <path
      d="M10.646 5.39c1.403 0 2.35.606 2.89 1.113l2.11-2.06c-1.296-1.204-2.982-1.943-5-1.943a7.47 7.47 0 0 0-6.677 4.12l2.417 1.876c.606-1.802 2.283-3.106 4.26-3.106"
      fill="#EB4335"
    />
  </Picture>
);

export const ProductLogoIcon = () => (
  <span style={{ display: 'flex', alignItems: 'center', gap: 8 }}>
    <Picture box={24}>
      <path d={PRODUCT_MARK} fill="currentColor" />
    </Picture>
  </span>
);

export const WorkspaceSwitchIcon = () => <Icon box={16} stroke={1.35} lines="M3 8h18l-5-5M21 16H3l5 5" />;
