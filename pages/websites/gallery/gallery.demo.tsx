import { useState } from 'react';
import { Provider } from 'react-redux';
import { MemoryRouter } from 'react-router';
import { GalleryCardType } from '#contract/records/gallery-codes.ts';
import type { GalleryItem } from '#contract/records/gallery.ts';
import { keepStore } from '#pages/core/store/app-store.ts';
import { buildStore } from '#pages/core/store/make-store.ts';
import { pageReducers } from '#pages/tools/page-reducers.ts';
import { DemoState, DemoStates } from '#pages/ui/DemoStates.tsx';
import { ShowcaseCard } from './ShowcaseCard.tsx';

const project: Partial<GalleryItem> = {
  gallery_id: 1,
  share_id: 'harbour',
  title: 'The harbour town',
  description: 'Make a website about our harbour, with the fish market, the old pier and the tram up the hill.',
  user_name: 'Robin Reed',
  cover_url: '/samples/evening.svg',
  remix_count: 12,
  view_count: 340,
};
const CARDS: Readonly<Record<string, Partial<GalleryItem>>> = {
  'with a picture': {},
  'without one': { cover_url: '', social_media_url: 'https://example.com/robin' },
  'of a campaign, with a long title': {
    campaign: 'Summer',
    title: 'A town by the sea that has a fish market, an old pier, a tram, and far more to tell than fits here',
  },
};

export default function GalleryDemo() {
  const [store] = useState(() => keepStore(buildStore(pageReducers)));
  return (
    <Provider store={store}>
      <MemoryRouter>
        <DemoStates>
          {Object.entries(CARDS).map(([name, item]) => (
            <DemoState key={name} name={name}>
              <div style={{ width: 260 }}>
                <ShowcaseCard index={0} galleryType={GalleryCardType.Remix} item={{ ...project, ...item }} />
              </div>
            </DemoState>
          ))}
          <DemoState name="only shown">
            <div style={{ width: 260 }}>
              <ShowcaseCard index={0} galleryType={GalleryCardType.Gallery} disabled item={project} />
            </div>
          </DemoState>
        </DemoStates>
      </MemoryRouter>
    </Provider>
  );
}
