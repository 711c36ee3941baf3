import { Form } from 'antd';
import type { ModelOption } from '#contract/records/chat.ts';
import { t } from '#pages/base/translate.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import type { ExpertFormData } from '../draft-form.ts';
import { selectShownName } from '../draft-state.ts';
import { ExpertCapabilitiesSection } from './ExpertCapabilitiesSection.tsx';
import styles from './ExpertConfigForm.module.css';
import { ExpertIconField } from './ExpertIconField.tsx';
import { ModelField } from './ModelField.tsx';
import { TextField } from './TextField.tsx';

export interface ExpertConfigFormProps {
  readonly formData: ExpertFormData;
  readonly models: readonly ModelOption[];
  /** The same function each time: a field that has not changed is not drawn again. */
  readonly onChange: (fields: Partial<ExpertFormData>) => void;
  /** The agent works on the expert. */
  readonly disabled: boolean;
}

/** Everything about an expert that can be filled in by hand. It saves nothing itself. */
export function ExpertConfigForm({ formData, models, onChange, disabled }: ExpertConfigFormProps) {
  const { name_limit, description_limit, system_prompt_limit } =
    useAppSelector(({ global }) => global.agentConfig?.sub_agent_mode) ?? {};
  const name = useAppSelector(selectShownName);
  const field = { onChange, disabled };
  return (
    // No form of the browser: Enter in the name sends nothing.
    <Form layout="vertical" component="div" className={styles.form}>
      <ExpertIconField name={name} iconUrl={formData.iconUrl} {...field} />
      <TextField
        {...field}
        field="name"
        value={formData.name}
        label={t('expert_config_name_label')}
        placeholder={t('expert_name_placeholder')}
        limit={name_limit || 50}
        isRequired
      />
      <ModelField {...field} models={models} chosen={formData.modelOption} />
      <TextField
        {...field}
        field="description"
        value={formData.description}
        label={t('expert_config_description_label')}
        placeholder={t('expert_config_description_placeholder')}
        limit={description_limit || 200}
        rows={3}
        isRequired
      />
      <TextField
        {...field}
        field="instructions"
        value={formData.instructions}
        label={t('expert_config_instructions_label')}
        placeholder={t('expert_config_instructions_placeholder')}
        limit={system_prompt_limit || 50_000}
        rows={8}
      />
      <ExpertCapabilitiesSection
        {...field}
        mcpCustomConfigs={formData.mcpCustomConfigs}
        subAgents={formData.subAgents}
        environmentVariables={formData.environmentVariables}
        needSupabase={formData.needSupabase}
      />
    </Form>
  );
}
