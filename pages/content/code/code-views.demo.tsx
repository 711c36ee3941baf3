import { useEffect, useState } from 'react';
import { DemoState, DemoStates } from '#pages/ui/DemoStates.tsx';
import { BaseEditor } from './BaseEditor.tsx';
import { DiffView } from './DiffView.tsx';

const CODE = `import { ceil } from './numbers.ts';

/** The number of rides from which the day ticket is cheaper; see https://example.com/tickets?line=4&day=sunday */
export function ridesUntilWorthIt(dayTicket: number, single: number): number {
  const rides = dayTicket / single;
  return ceil(rides); // 4 in the harbour town
}
`;
const CHANGED = CODE.replace('const rides', 'const exact').replace('ceil(rides)', 'ceil(exact)');
const JSON_TEXT = JSON.stringify({ rows: [{ id: 1, name: 'Harbour', isOpen: true }], next: null }, null, 2);
const OUTDENTED = CODE.replace('  return', '    return');

/** Code to read, code that is being written, and what edits changed. */
export default function CodeViewsDemo() {
  const [length, setLength] = useState(0);
  const long = CODE.repeat(8);
  useEffect(() => {
    const timer = setInterval(() => setLength((known) => (known > long.length ? 0 : known + 9)), 30);
    return () => clearInterval(timer);
  }, [long]);
  return (
    <DemoStates>
      <DemoState name="typescript">
        <div style={{ width: 460, height: 240 }}>
          <BaseEditor text={CODE} language="typescript" />
        </div>
      </DemoState>
      <DemoState name="json">
        <div style={{ width: 300, height: 240 }}>
          <BaseEditor text={JSON_TEXT} language="json" />
        </div>
      </DemoState>
      <DemoState name="being written">
        <div style={{ width: 460, height: 240 }}>
          <BaseEditor text={long.slice(0, length)} language="typescript" isGrowing={length < long.length} />
        </div>
      </DemoState>
      <DemoState name="an edit">
        <div style={{ width: 460 }}>
          <DiffView
            original={CODE}
            modified={CHANGED}
            originalLanguage="typescript"
            modifiedLanguage="typescript"
            height={260}
          />
        </div>
      </DemoState>
      <DemoState name="only the indentation">
        <div style={{ width: 460 }}>
          <DiffView original={OUTDENTED} modified={CODE} height={260} />
        </div>
      </DemoState>
      <DemoState name="no change">
        <div style={{ width: 300 }}>
          <DiffView original="the same" modified="the same" height={60} />
        </div>
      </DemoState>
    </DemoStates>
  );
}
