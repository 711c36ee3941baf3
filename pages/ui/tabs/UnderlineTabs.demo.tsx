import { useState } from 'react';
import { Button } from '../buttons/Button.tsx';
import { UnderlineTabs } from './UnderlineTabs.tsx';

const ITEMS = [
  { key: 'community', label: 'Expert community', children: <p>Experts that others share</p> },
  { key: 'mine', label: 'My experts', children: <p>Experts of my own</p> },
  { key: 'team', label: 'Team', children: <p>Experts of the team</p> },
];

export default function UnderlineTabsDemo() {
  const [active, setActive] = useState('community');
  return (
    <UnderlineTabs
      items={ITEMS}
      activeKey={active}
      onChange={setActive}
      showBorderLine
      tabBarExtraContent={<Button variant="white">Sort</Button>}
    />
  );
}
