import type { ReactElement } from 'react';

import type { ToolKind } from '#pages/base/tool-calls/tool-types.ts';

import { EditLineIcon } from './action-icons.tsx';
import { Icon } from './Icon.tsx';
import { GLOBE, MAGNIFIER } from './outlines.ts';

export const ToolTerminalIcon = () => (
  <Icon
    box={[17, 16]}
    lines="M4 3h16a2 2 0 0 1 2 2v10a2 2 0 0 1-2 2H4a2 2 0 0 1-2-2V5a2 2 0 0 1 2-2zM8 21h8M10 7.5 7.5 10l2.5 2.5M14 7.5l2.5 2.5-2.5 2.5"
  />
);

export const ToolSearchIcon = () => <Icon box={16} lines={MAGNIFIER} />;

export const ToolBrowserIcon = () => <Icon box={16} stroke={1} lines={GLOBE} />;

export const toolKindIcons: Readonly<Record<ToolKind, ReactElement>> = {
  file: <EditLineIcon />,
  terminal: <ToolTerminalIcon />,
  browser: <ToolBrowserIcon />,
  search: <ToolSearchIcon />,
};
