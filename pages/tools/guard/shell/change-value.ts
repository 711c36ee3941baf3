import { isKnown, UNKNOWN } from './text-values.ts';

/** Ways to try one pattern, of which a machine goes through some millions in a moment. */
const MAX_TRIES = 1_000_000;

/** A pattern of the shell as an expression, if it is one that cannot keep the page busy. */
function toExpression(pattern: string, { length }: string, start: string, end: string): RegExp | undefined {
  const plain = pattern.replace(/\*+/g, '*');
  const stars = plain.split('*').length - 1;
  if (!isKnown(plain) || length ** (stars + 1) > MAX_TRIES) return undefined;
  const source = plain.replace(/\[!|[\\^$.|+(){}*?]/g, (sign) => {
    if (sign === '*') return '[^]*';
    if (sign === '?') return '[^]';
    return sign === '[!' ? '[^' : `\\${sign}`;
  });
  try {
    return new RegExp(start + source + end, 'u');
  } catch {
    return undefined;
  }
}

/** `##` and `%%` take as much as they can, `#` and `%` as little. */
function cutValue(value: string, operator: string, pattern: string): string {
  const atStart = operator.startsWith('#');
  const whole = toExpression(pattern, value, '^', '$');
  if (!whole) return UNKNOWN;
  const lengths = Array.from({ length: value.length + 1 }, (_item, length) => length);
  if (operator.length === 2) lengths.reverse();
  const length = lengths.find((count) =>
    whole.test(atStart ? value.slice(0, count) : value.slice(value.length - count)),
  );
  if (!length) return value;
  return atStart ? value.slice(length) : value.slice(0, -length);
}

function replaceInValue(value: string, operator: string, pattern: string, text: string): string {
  const expression = toExpression(pattern, value, operator === '/#' ? '^' : '', operator === '/%' ? '$' : '');
  if (!expression || !pattern) return expression ? value : UNKNOWN;
  return value.replace(operator === '//' ? new RegExp(expression, 'gu') : expression, () => text);
}

function cutPiece(value: string, range: string): string {
  const [start, length, ...rest] = range.split(':').map((part) => part.trim());
  if (!/^-?\d+$/.test(start ?? '') || !/^(?:-?\d+)?$/.test(length ?? '') || rest.length > 0) return UNKNOWN;
  const from = Number(start);
  const tail = value.slice(from);
  return length ? tail.slice(0, Number(length)) : tail;
}

const LONGEST_VALUE = 2000;

/** What `${name…}` makes of a value that is known. */
export function changeValue(value: string, operator: string, operand: string, replacement = ''): string {
  if (!isKnown(value + replacement) || value.length > LONGEST_VALUE) return UNKNOWN;
  switch (operator.charAt(0)) {
    case '#':
    case '%':
      return cutValue(value, operator, operand);
    case '/':
      return replaceInValue(value, operator, operand, replacement);
    case ':':
      return cutPiece(value, operand);
    case '^':
      return operator === '^^' ? value.toUpperCase() : value.charAt(0).toUpperCase() + value.slice(1);
    case ',':
      return operator === ',,' ? value.toLowerCase() : value.charAt(0).toLowerCase() + value.slice(1);
    case '@':
      if (operand === 'U') return value.toUpperCase();
      if (operand === 'L') return value.toLowerCase();
      return operand === 'Q' ? value : UNKNOWN;
    default:
      return UNKNOWN;
  }
}
