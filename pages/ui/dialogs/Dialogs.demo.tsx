import { useState, type ReactNode } from 'react';
import { SettingsIcon } from '#pages/icons/action-icons.tsx';
import { TeamIcon } from '#pages/icons/app-icons.tsx';
import { Button } from '../buttons/Button.tsx';
import { CustomModal } from './CustomModal.tsx';
import { DemoState, DemoStates } from '../DemoStates.tsx';
import { Input } from '../fields/Input.tsx';
import { MobileFullScreenModal } from './MobileFullScreenModal.tsx';
import { Modal } from './Modal.tsx';
import { Select } from '../fields/Select.tsx';
import { TwoColumnSettingsModal } from './TwoColumnSettingsModal.tsx';

interface Frame {
  readonly open: boolean;
  readonly close: () => void;
}

function Opener({ name, children }: { readonly name: string; readonly children: (frame: Frame) => ReactNode }) {
  const [open, setOpen] = useState(false);
  return (
    <DemoState name={name}>
      <Button variant="white" onClick={() => setOpen(true)}>
        Open {name}
      </Button>
      {children({ open, close: () => setOpen(false) })}
    </DemoState>
  );
}

const OPTIONS = [
  { value: 'daily', label: 'Every day' },
  { value: 'weekly', label: 'Every week' },
];

const TABS = [
  { key: 'look', label: 'Appearance', icon: <SettingsIcon />, content: 'Light or dark' },
  { key: 'name', label: 'Account', icon: <TeamIcon />, content: <Input aria-label="Name" placeholder="Name" /> },
];

export default function DialogsDemo() {
  return (
    <DemoStates>
      <Opener name="CustomModal">
        {({ open, close }) => (
          <CustomModal open={open} title="Delete this task?" size="sm" closeOnEscape onCancel={close}>
            <p>Its messages and files are removed for good.</p>
            <div style={{ display: 'flex', justifyContent: 'flex-end', gap: 12, marginTop: 24 }}>
              <Button variant="gray" onClick={close}>
                Cancel
              </Button>
              <Button variant="red" onClick={close}>
                Delete
              </Button>
            </div>
          </CustomModal>
        )}
      </Opener>
      <Opener name="a form that stays">
        {({ open, close }) => (
          <CustomModal open={open} title="New schedule" width={480} maskClosable={false} closeOnEscape onCancel={close}>
            <Input aria-label="Name" placeholder="Name" />
            <Select
              aria-label="Repeat"
              options={OPTIONS}
              defaultValue="daily"
              style={{ width: '100%', marginTop: 12 }}
            />
            <div style={{ marginTop: 16 }}>
              <Opener name="one above it">
                {(inner) => (
                  <CustomModal open={inner.open} title="Above" size="sm" closeOnEscape onCancel={inner.close}>
                    Escape closes this one first.
                  </CustomModal>
                )}
              </Opener>
            </div>
          </CustomModal>
        )}
      </Opener>
      <Opener name="Modal">
        {({ open, close }) => (
          <Modal open={open} title="Before you sign in" size="sm" closeOnEscape onClose={close} onClickMask={close}>
            <Select aria-label="Repeat" options={OPTIONS} defaultValue="daily" style={{ width: '100%' }} />
          </Modal>
        )}
      </Opener>
      <Opener name="TwoColumnSettingsModal">
        {({ open, close }) => (
          <TwoColumnSettingsModal
            open={open}
            title="Settings"
            height={480}
            closeOnEscape
            onCancel={close}
            menuItems={TABS}
            additionalTitle="This computer"
            additionalMenuItems={[{ key: 'folder', label: 'Folders', content: 'None yet' }]}
          />
        )}
      </Opener>
      <Opener name="MobileFullScreenModal">
        {({ open, close }) => (
          <MobileFullScreenModal open={open} label="What is new" onClose={close}>
            It covers the whole window.
          </MobileFullScreenModal>
        )}
      </Opener>
    </DemoStates>
  );
}
