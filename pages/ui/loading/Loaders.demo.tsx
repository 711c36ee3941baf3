import { DemoState, DemoStates } from '../DemoStates.tsx';
import { DotLoader } from './DotLoader.tsx';
import { LoadFailure } from './LoadFailure.tsx';
import { LottieDotsLoader } from './LottieDotsLoader.tsx';
import { Spinner } from './Spinner.tsx';

export default function LoadersDemo() {
  return (
    <DemoStates>
      <DemoState name="Spinner 16">
        <Spinner />
      </DemoState>
      <DemoState name="Spinner 24">
        <Spinner size={24} />
      </DemoState>
      <DemoState name="DotLoader">
        <DotLoader />
      </DemoState>
      <DemoState name="LottieDotsLoader">
        <LottieDotsLoader />
      </DemoState>
      <DemoState name="LoadFailure">
        <LoadFailure onRetry={() => {}} />
      </DemoState>
      <DemoState name="LoadFailure, with its subject">
        <LoadFailure text="Your tasks could not be loaded" onRetry={() => {}} />
      </DemoState>
    </DemoStates>
  );
}
