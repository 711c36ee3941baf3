const KILOBYTE = 1024;
const MEGABYTE = KILOBYTE * KILOBYTE;

export function formatSize(bytes: number): string {
  if (bytes < KILOBYTE) return `${bytes}B`;
  return bytes < MEGABYTE ? `${Math.round(bytes / KILOBYTE)}KB` : `${Math.round(bytes / MEGABYTE)}MB`;
}

/** 1234567 becomes 1,234,567. */
export function formatThousands(value: number): string {
  const [whole = '', ...fraction] = String(value).split('.');
  return [whole.replace(/\B(?=(?:\d{3})+$)/g, ','), ...fraction].join('.');
}

/** A short count for a card: 12.3K, or 1.2万 in Chinese. */
export function formatCount(value: number | undefined, chinese = false): string {
  if (typeof value !== 'number' || Number.isNaN(value)) return '0';
  if (value < 0) return String(value);
  if (value < 10_000) return chinese ? String(value) : formatThousands(value);
  if (chinese) return value < 1e8 ? `${shorten(value / 1e4)}万` : `${shorten(value / 1e8)}亿`;
  if (value < 1e6) return `${shorten(value / 1e3)}K`;
  return value < 1e9 ? `${shorten(value / 1e6)}M` : `${shorten(value / 1e9)}B`;
}

function shorten(quotient: number): string {
  return Number.isInteger(quotient) ? String(quotient) : quotient.toFixed(1);
}
