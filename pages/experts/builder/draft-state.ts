import { createSelector } from '@reduxjs/toolkit';
import { AgentRole, ChatStatus } from '#contract/records/chat.ts';
import { t } from '#pages/base/translate.ts';
import { AUTO_MODEL } from '#pages/core/store/slices/models-slice.ts';
import type { AppState } from '#pages/core/store/state.ts';
import { type ExpertFormData, toFormData, withDefaults } from './draft-form.ts';

const selectEdits = ({ expert }: AppState) => expert.draftEdits;
const selectFirstModel = ({ models }: AppState) => models.modelsMap[AgentRole.SubAgent][0];

export const selectIsBuilding = ({ expert }: AppState) => expert.draftChatStatus === ChatStatus.Generating;

/** The draft as the service has it. */
export const selectStoredForm = createSelector(
  ({ expert }: AppState) => expert.draftExpert,
  ({ expert }: AppState) => expert.draftInstanceData,
  (expert, data) => toFormData(expert ?? {}, data ?? {}),
);

/** The draft as the user sees it. */
export const selectForm = createSelector(
  selectStoredForm,
  selectEdits,
  selectFirstModel,
  (stored, edits, model): ExpertFormData => ({ ...withDefaults(stored, model ?? AUTO_MODEL), ...edits }),
);

/** An empty field is about to get another name: until then the expert keeps the one it has. */
export const selectShownName = (state: AppState): string =>
  selectForm(state).name || selectStoredForm(state).name || t('expert_new_name');

/** By this the user knows the expert that they try. */
export function selectIntroduction(state: AppState): string {
  const { name, description, iconUrl } = selectForm(state);
  return [name, description, iconUrl].join('-');
}

/** What the service doesn't have yet: the user's edits, and what every expert has though nobody may have chosen it. */
export const selectUnsaved = createSelector(
  selectStoredForm,
  selectEdits,
  selectFirstModel,
  (stored, edits, model): Partial<ExpertFormData> => {
    const { name, ...others } = edits;
    return {
      ...(!stored.name && { name: t('expert_new_name') }),
      ...(!stored.modelOption && model && { modelOption: model }),
      ...others,
      ...(name && { name }),
    };
  },
);

export const selectHasUnsaved = (state: AppState): boolean => Object.keys(selectUnsaved(state)).length > 0;
