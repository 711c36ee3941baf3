import { useSearchParams } from 'react-router';
import { ExpertBuilderPage } from '#pages/experts/builder/ExpertBuilderPage.tsx';

export default function ExpertDraftPage() {
  const [search] = useSearchParams();
  return (
    <ExpertBuilderPage
      draftChatId={search.get('draft_chat_id') ?? undefined}
      isEditMode={search.get('is_edit') === 'true'}
      expertId={search.get('expert_id') ?? undefined}
    />
  );
}
