import type { ChatType, ModelOption } from '#contract/records/chat.ts';
import { isFields } from '#pages/base/read-fields.ts';
import { readStoredJson, STORAGE_KEYS } from '#pages/core/storage-keys.ts';
import { AUTO_MODEL } from '#pages/core/store/slices/models-slice.ts';

type SavedModels = Partial<Record<ChatType, ModelOption>>;

function readSaved(): SavedModels {
  const saved = readStoredJson(STORAGE_KEYS.selectedModel);
  return isFields(saved) && !Array.isArray(saved) ? saved : {};
}

/** The next task of the same type begins with this model. */
export function saveModelChoice(model: ModelOption, chatType: ChatType): void {
  try {
    localStorage.setItem(STORAGE_KEYS.selectedModel, JSON.stringify({ ...readSaved(), [chatType]: model }));
  } catch {
    // A full storage: the choice lasts as long as the page.
  }
}

/** The model that was chosen last, as it is offered now, or else the first. */
export function pickModel(models: readonly ModelOption[], chatType: ChatType): ModelOption {
  const saved = readSaved()[chatType]?.model_type;
  return models.find(({ model_type: type }) => type === saved) ?? models[0] ?? AUTO_MODEL;
}
