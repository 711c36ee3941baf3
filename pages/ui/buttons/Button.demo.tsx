import { Button, type ButtonVariant } from './Button.tsx';
import { DemoState, DemoStates } from '../DemoStates.tsx';

const VARIANTS: readonly ButtonVariant[] = [
  'black',
  'gray',
  'white',
  'red',
  'redText',
  'blueText',
  'grayOutline',
  'redOutline',
  'blue',
  'deepGray',
];

export default function ButtonDemo() {
  return (
    <DemoStates>
      {VARIANTS.map((variant) => (
        <DemoState key={variant} name={variant}>
          <Button variant={variant}>Continue</Button>
        </DemoState>
      ))}
      <DemoState name="disabled">
        <Button variant="black" disabled>
          Continue
        </Button>
      </DemoState>
      <DemoState name="loading">
        <Button variant="white" loading>
          Saving
        </Button>
      </DemoState>
    </DemoStates>
  );
}
