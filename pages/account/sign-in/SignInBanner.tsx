import { Picture } from '#pages/icons/Picture.tsx';
import { PRODUCT_MARK } from '#pages/icons/product-mark.ts';

const ORBITS = [70, 120, 180, 250];
const SATELLITES = [
  [172, 90.5, 4],
  [303, 15, 6],
  [404, 118, 8],
  [38, 40, 5],
] as const;

/** The product's mark with its orbits, in the colours of the theme. */
export const SignInBanner = ({ className }: { readonly className?: string }) => (
  <Picture box={[484, 181]} className={className}>
    <rect width={484} height={181} fill="var(--bg_default_secondary)" />
    {ORBITS.map((radius) => (
      <circle key={radius} cx={242} cy={90.5} r={radius} stroke="var(--border_default)" />
    ))}
    {SATELLITES.map(([x, y, radius]) => (
      <circle key={x} cx={x} cy={y} r={radius} fill="var(--icon_default_tertiary)" />
    ))}
    <path d={PRODUCT_MARK} fill="var(--icon_default_primary)" transform="translate(206 54.5) scale(3)" />
  </Picture>
);
