import { ModalCloseIcon, SelectElementIcon } from '#pages/icons/action-icons.tsx';
import { CloseIconButton } from './CloseIconButton.tsx';
import { DemoState, DemoStates } from '../DemoStates.tsx';
import { EditButton } from './EditButton.tsx';
import { IconButton } from './IconButton.tsx';
import { IconTooltip } from '../hints/IconTooltip.tsx';

const doNothing = () => {};

export default function IconButtonDemo() {
  return (
    <DemoStates>
      <DemoState name="with a tip">
        <IconButton tip="Pick an element" onClick={doNothing}>
          <SelectElementIcon />
        </IconButton>
      </DemoState>
      <DemoState name="tip held open">
        <IconButton tip="Pick an element" tipOpen placement="bottom" onClick={doNothing}>
          <SelectElementIcon />
        </IconButton>
      </DemoState>
      <DemoState name="disabled">
        <IconButton tip="Not now" disabled onClick={doNothing}>
          <ModalCloseIcon />
        </IconButton>
      </DemoState>
      <DemoState name="plain box">
        <IconButton tip="More">
          <ModalCloseIcon />
        </IconButton>
      </DemoState>
      <DemoState name="CloseIconButton">
        <CloseIconButton onClick={doNothing} />
      </DemoState>
      <DemoState name="EditButton">
        <EditButton />
      </DemoState>
      <DemoState name="EditButton disabled">
        <EditButton disabled />
      </DemoState>
      <DemoState name="IconTooltip">
        <IconTooltip tooltipText="A hint with more to say than a word or two." placement="bottomLeft" open>
          <span>Anchor</span>
        </IconTooltip>
      </DemoState>
    </DemoStates>
  );
}
