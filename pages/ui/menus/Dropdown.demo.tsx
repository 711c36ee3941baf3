import { SelectElementIcon } from '#pages/icons/action-icons.tsx';
import { Button } from '../buttons/Button.tsx';
import { DemoState, DemoStates } from '../DemoStates.tsx';
import { Dropdown, type DropdownMenuItem } from './Dropdown.tsx';
import { IconButton } from '../buttons/IconButton.tsx';

const MENU: readonly DropdownMenuItem[] = [
  { key: 'rename', label: 'Rename', icon: <SelectElementIcon /> },
  { key: 'pin', label: 'Pinned', icon: <SelectElementIcon />, active: true },
  { key: 'share', label: 'Share', icon: <SelectElementIcon />, disabled: true },
  { key: 'line', type: 'divider' },
  {
    key: 'move',
    label: 'Move to',
    icon: <SelectElementIcon />,
    children: [
      { key: 'work', label: 'Work' },
      { key: 'home', label: 'Home' },
    ],
  },
  { key: 'delete', label: 'Delete', icon: <SelectElementIcon />, type: 'warning' },
];

const GROUPS: readonly DropdownMenuItem[] = [
  {
    key: 'built-in',
    type: 'group',
    label: 'Built-in',
    children: [
      { key: 'research', label: 'Research' },
      { key: 'code', label: 'Code' },
    ],
  },
  { key: 'own', type: 'group', label: 'My own', children: [{ key: 'reports', label: 'Weekly reports' }] },
];

export default function DropdownDemo() {
  return (
    <DemoStates>
      <DemoState name="with a button">
        <Dropdown menu={MENU} placement="bottomLeft">
          <Button variant="white">Actions</Button>
        </Dropdown>
      </DemoState>
      <DemoState name="with a plain icon">
        <Dropdown menu={MENU} placement="bottomLeft">
          <IconButton tip="More">
            <SelectElementIcon />
          </IconButton>
        </Dropdown>
      </DemoState>
      <DemoState name="groups">
        <Dropdown menu={GROUPS} placement="bottomLeft">
          <Button variant="white">Sub-agents</Button>
        </Dropdown>
      </DemoState>
      <DemoState name="own content">
        <Dropdown
          menu={GROUPS}
          placement="bottomLeft"
          customContent={<p style={{ padding: '12px 20px 0' }}>Pick one</p>}
        >
          <Button variant="white">With a heading</Button>
        </Dropdown>
      </DemoState>
      <DemoState name="disabled">
        <Dropdown menu={MENU} disabled>
          <Button variant="white" disabled>
            Actions
          </Button>
        </Dropdown>
      </DemoState>
    </DemoStates>
  );
}
