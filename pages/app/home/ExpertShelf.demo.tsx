import { ExpertVisibility } from '#contract/records/expert-codes.ts';
import type { Expert } from '#contract/records/expert.ts';
import { DemoState, DemoStates } from '#pages/ui/DemoStates.tsx';
import { ExpertShelf } from './ExpertShelf.tsx';

const official: Expert[] = ['Trip planner', 'Minute taker', 'Plain writer', 'Tide reader', 'Ferry clerk'].map(
  (name, place) => ({
    id: place + 1,
    name,
    description: 'Weekends that leave the afternoons free, also for those who plan them late',
    view_count: place * 400,
    publish_status: ExpertVisibility.Published,
  }),
);
const mine: Expert[] = [{ id: 9, name: 'Harbour log', publish_status: ExpertVisibility.Private }];
const open = () => {};

export default function ExpertShelfDemo() {
  return (
    <DemoStates>
      <DemoState name="official ones">
        <ExpertShelf mine={[]} official={official} onOpen={open} />
      </DemoState>
      <DemoState name="with one of the user's own">
        <ExpertShelf mine={mine} official={official} onOpen={open} />
      </DemoState>
    </DemoStates>
  );
}
