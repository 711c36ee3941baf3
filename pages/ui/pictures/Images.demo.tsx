import { Avatar } from './Avatar.tsx';
import { DemoState, DemoStates } from '../DemoStates.tsx';
import { ImageWithFallback } from './ImageWithFallback.tsx';

const PICTURE =
  'data:image/svg+xml,%3Csvg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 4 3"%3E%3Ccircle cx="2" cy="1.5" r="1"/%3E%3C/svg%3E';

export default function ImagesDemo() {
  return (
    <DemoStates>
      <DemoState name="Avatar 24, 36, 48">
        <div style={{ display: 'flex', alignItems: 'center', gap: 8 }}>
          <Avatar name="writer" size={24} />
          <Avatar name="writer" />
          <Avatar name="" size={48} />
        </div>
      </DemoState>
      <DemoState name="ImageWithFallback">
        <div style={{ width: 160 }}>
          <ImageWithFallback src={PICTURE} alt="A dot" />
        </div>
      </DemoState>
      <DemoState name="failed">
        <div style={{ width: 160 }}>
          <ImageWithFallback src="data:image/png,broken" alt="" />
        </div>
      </DemoState>
    </DemoStates>
  );
}
