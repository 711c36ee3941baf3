import type { Sized } from './Icon.tsx';
import { Picture } from './Picture.tsx';
import { PRODUCT_MARK } from './product-mark.ts';

export const ProductLogoIcon = () => (
  <span style={{ display: 'flex', alignItems: 'center' }}>
    <Picture box={24}>
      <path d={PRODUCT_MARK} fill="currentColor" />
    </Picture>
  </span>
);

const SignInLogo = ({ left }: { readonly left: number }) => (
  <Picture box={90}>
    <path d={PRODUCT_MARK} fill="var(--icon_default_primary)" transform={`translate(${left} 4.5) scale(3.375)`} />
  </Picture>
);

export const SignInLogoIcon = () => <SignInLogo left={4.5} />;

export const SignInLogoDarkIcon = () => <SignInLogo left={4.25} />;

/** Never larger than the box that holds it. */
export const ProductLogoTileIcon = ({ size = 32 }: Sized) => (
  <Picture box={32} size={size} style={{ maxWidth: '100%', maxHeight: '100%' }}>
    <rect width={32} height={32} rx={8} fill="var(--bg_default_primary)" />
    <path d={PRODUCT_MARK} fill="var(--icon_default_primary)" transform="translate(4 4)" />
  </Picture>
);

export const LogoMarkIcon = () => (
  <Picture box={[23, 20]}>
    <path d={PRODUCT_MARK} fill="#000000" transform="translate(-.5 -2)" />
  </Picture>
);
