import { useEffect } from 'react';
import { AgentRole, ModelType, type ModelOption } from '#contract/records/chat.ts';
import { buildFlags } from '#pages/base/build-flags.ts';
import { t } from '#pages/base/translate.ts';
import { isChinaEdition } from '#pages/core/platform.ts';
import { useAppDispatch, useAppSelector } from '#pages/core/store/hooks.ts';
import { modelsActions } from '#pages/core/store/slices/models-slice.ts';
import { ChoiceDropdown, SettledChoice } from './ChoiceDropdown.tsx';
import { pickModel, saveModelChoice } from './saved-model.ts';

/** Names of models that the service sent without one. */
const MODEL_OPTION_TITLES = {
  [ModelType.Auto]: 'model_option_auto',
  [ModelType.Standard]: 'model_option_standard',
  [ModelType.Fast]: 'model_option_fast',
  [ModelType.Deep]: 'model_option_deep',
} as const;

const nameOf = ({ display_name: name, model_type: type }: ModelOption) =>
  name || t(MODEL_OPTION_TITLES[type] ?? 'model_option_auto');

/** Chooses the model of the next task. An open chat keeps its own, and shows its name; an expert's is the expert's matter. */
export function ModelSelect() {
  const dispatch = useAppDispatch();
  const chatType = useAppSelector(({ history }) => history.chatType);
  const hasChat = useAppSelector(({ history }) => Boolean(history.currentChatId ?? history.openingChatId));
  const models = useAppSelector((state) => state.models.modelsMap[AgentRole.MainAgent][chatType]);
  const selected = useAppSelector((state) => state.models.selectedModel);
  const isWithExpert = useAppSelector(({ expert }) => expert.chatExpertIds.length > 0);

  useEffect(() => {
    if (!hasChat) dispatch(modelsActions.setSelectedModel(pickModel(models, chatType)));
  }, [dispatch, hasChat, models, chatType]);

  if (isChinaEdition() || (hasChat && isWithExpert)) return null;
  if (hasChat || models.length < 2) {
    return (
      <>
        {/* There the kind of the task stands before it. */}
        {hasChat && buildFlags.isWebBuild && <SettledChoice>-</SettledChoice>}
        <SettledChoice>{nameOf(selected)}</SettledChoice>
      </>
    );
  }

  const choose = (model: ModelOption) => {
    const choice = { ...model, display_name: nameOf(model) };
    dispatch(modelsActions.setSelectedModel(choice));
    saveModelChoice(choice, chatType);
  };
  const menu = models.map((model) => ({
    key: String(model.model_type),
    label: nameOf(model),
    active: model.model_type === selected.model_type,
    onClick: () => choose(model),
  }));
  return (
    <ChoiceDropdown menu={menu} label={t('model_to_choose', nameOf(selected))}>
      {nameOf(selected)}
    </ChoiceDropdown>
  );
}
