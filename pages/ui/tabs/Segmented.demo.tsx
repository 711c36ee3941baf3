import { SelectElementIcon } from '#pages/icons/action-icons.tsx';
import { DemoState, DemoStates } from '../DemoStates.tsx';
import { Segmented } from './Segmented.tsx';
import { SegmentedButton } from './SegmentedButton.tsx';

export default function SegmentedDemo() {
  return (
    <DemoStates>
      <DemoState name="Segmented">
        <Segmented aria-label="View" options={['Graph', 'Code']} />
      </DemoState>
      <DemoState name="round">
        <Segmented aria-label="Mode" shape="round" options={['Edit', 'Preview']} />
      </DemoState>
      <DemoState name="icons and hover cards">
        <SegmentedButton
          label="Mode"
          defaultValue={0}
          options={[
            { value: 1, icon: <SelectElementIcon />, name: 'Air', hoverCard: <p>Fast, for most tasks</p> },
            { value: 0, icon: <SelectElementIcon />, name: 'Pro', hoverCard: <p>For long research</p> },
          ]}
        />
      </DemoState>
      <DemoState name="SegmentedButton">
        <SegmentedButton
          label="Format"
          options={[
            { value: 'markdown', label: 'Markdown' },
            { value: 'text', label: 'Text' },
            { value: 'table', label: 'Table', disabled: true },
          ]}
        />
      </DemoState>
    </DemoStates>
  );
}
