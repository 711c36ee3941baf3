import type { ComponentProps } from 'react';
import { Input } from '#pages/ui/fields/Input.tsx';

/** A masked field; its eye shows what is in it. Nothing fills it in or keeps what is typed. */
export function SecretInput(props: ComponentProps<typeof Input.Password>) {
  return <Input.Password autoComplete="new-password" spellCheck={false} {...props} />;
}
