import { Button } from '#pages/ui/buttons/Button.tsx';
import { DemoState, DemoStates } from '#pages/ui/DemoStates.tsx';
import { toast, type ToastKind } from './toast.ts';

const NOTICES: Readonly<Record<ToastKind, string>> = {
  normal: 'Copied to clipboard',
  info: 'Your task goes on in the background',
  success: 'Settings saved',
  error: 'Request failed with status code 500. Please try again later.',
  warning: `Storage is almost full: ${'averylongword'.repeat(8)}`,
  loading: 'Exporting the slides',
};

export default function ToastDemo() {
  return (
    <DemoStates>
      {Object.entries(NOTICES).map(([kind, text]) => (
        <DemoState key={kind} name={kind}>
          <Button variant="gray" onClick={() => toast.show(text, kind as ToastKind)}>
            Show
          </Button>
        </DemoState>
      ))}
    </DemoStates>
  );
}
