import { useState } from 'react';
import { Button } from '#pages/ui/buttons/Button.tsx';
import { DemoState, DemoStates } from '#pages/ui/DemoStates.tsx';
import { SensitiveParamsModal } from './SensitiveParamsModal.tsx';
import { SensitiveParamsModalMode, type SensitiveParamsRequest } from './variable-request.ts';
import { VariableRow } from './VariableRow.tsx';

const VARIABLES = [
  { key: 'STRIPE_KEY', value: 'sk_live_0123456789' },
  { key: 'A_NAME_THAT_IS_LONGER_THAN_ITS_PLACE', value: 'abc' },
];

export default function VariablesDemo() {
  const [modal, setModal] = useState<SensitiveParamsRequest>();
  const close = () => setModal(undefined);
  const refuse = () => new Promise<boolean>((done) => setTimeout(() => done(false), 1000));
  return (
    <DemoStates>
      <DemoState name="rows">
        <ul style={{ width: 560 }}>
          {VARIABLES.map((variable) => (
            <VariableRow
              key={variable.key}
              variable={variable}
              onEdit={(info) => setModal({ type: SensitiveParamsModalMode.Edit, open: true, info })}
              onDelete={(info) => setModal({ type: SensitiveParamsModalMode.Delete, open: true, info })}
            />
          ))}
        </ul>
      </DemoState>
      <DemoState name="a save that is refused">
        <Button variant="white" onClick={() => setModal({ type: SensitiveParamsModalMode.Add, open: true })}>
          Add
        </Button>
      </DemoState>
      <SensitiveParamsModal
        modal={modal}
        existingKeys={VARIABLES.map(({ key }) => key)}
        onConfirm={close}
        onCancel={close}
        handleAdd={refuse}
        handleEdit={refuse}
        handleDelete={refuse}
      />
    </DemoStates>
  );
}
