import { useId } from 'react';

import type { Styled } from './Icon.tsx';
import { Picture } from './Picture.tsx';
import { PRODUCT_MARK } from './product-mark.ts';

interface SupabaseLogoProps extends Styled {
  readonly width?: number;
  readonly height?: number;
}

export const SupabaseLogoIcon = ({ width = 18, height = 18, className }: SupabaseLogoProps) => {
  const id = useId();
  const [base, shade] = [`paint0_linear_supabase_${id}`, `paint1_linear_supabase_${id}`];
  const lowerHalf = 'M10.48 17.7c-.46.58-1.39.26-1.4-.48L8.91 6.41h7.27c1.32 0 2.05 1.52 1.23 2.55z';
  return (
    <Picture box={18} width={width} height={height} className={className}>
      <path d={lowerHalf} fill={`url(#${base})`} />
      <path d={lowerHalf} fill={`url(#${shade})`} fillOpacity={0.2} />
      <path d="M7.52.3c.46-.58 1.39-.26 1.4.48l.07 10.81H1.82C.5 11.59-.23 10.07.59 9.04z" fill="#3ECF8E" />
      <defs>
        <linearGradient id={base} x1="8.9" y1="8.8" x2="15.3" y2="11.6" gradientUnits="userSpaceOnUse">
          <stop stopColor="#249361" />
          <stop offset={1} stopColor="#3ECF8E" />
        </linearGradient>
        <linearGradient id={shade} x1="6" y1="4.9" x2="9" y2="10.5" gradientUnits="userSpaceOnUse">
          <stop />
          <stop offset={1} stopOpacity={0} />
        </linearGradient>
      </defs>
    </Picture>
  );
};

export const LogoMarkIcon = () => (
  <Picture box={[23, 20]}>
    <path d={PRODUCT_MARK} fill="#000000" transform="translate(-.5 -2)" />
  </Picture>
);

/** The pointer of the agent in a browser page. */
export const AgentCursorPicture = () => (
  <Picture box={94}>
    <defs>
      <radialGradient id="agent_cursor_shadow">
        <stop stopColor="#0A0A0A" stopOpacity={0.08} />
        <stop offset={1} stopColor="#0A0A0A" stopOpacity={0} />
      </radialGradient>
    </defs>
    <circle cx={47} cy={47} r={47} fill="url(#agent_cursor_shadow)" />
    <path
      d="M56.7 36.6c.7-.2 1.3.4 1.1 1.1l-5.9 18.7c-.3.9-1.5.9-1.9.1l-3.6-7.6a1 1 0 0 0-.5-.5L38.3 44.8c-.8-.4-.8-1.6.1-1.9z"
      fill="#0D0D0D"
      stroke="#FFFFFF"
      strokeWidth={1.5}
    />
  </Picture>
);

export const EmptyListPicture = () => (
  <Picture box={90}>
    <path
      d="M18 70V22a6 6 0 0 1 6-6h42a6 6 0 0 1 6 6v48q-4.5 5-9 0t-9 0-9 0-9 0-9 0-9 0z"
      stroke="#D7D7D7"
      strokeWidth={4}
      strokeLinejoin="round"
    />
    <path d="M30 33h30" stroke="#D7D7D7" strokeWidth={5} strokeLinecap="round" />
    <path d="M30 47h17" stroke="#3DAEFF" strokeWidth={5} strokeLinecap="round" />
  </Picture>
);
