import { Form } from 'antd';
import type { ModelOption } from '#contract/records/chat.ts';
import { t } from '#pages/base/translate.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import { FormItem } from '#pages/ui/FormItem.tsx';
import { Input } from '#pages/ui/Input.tsx';
import { Select } from '#pages/ui/Select.tsx';
import type { ExpertFormData } from '../draft-form.ts';
import { ExpertCapabilitiesSection } from './ExpertCapabilitiesSection.tsx';
import styles from './ExpertConfigForm.module.css';
import { ExpertIconField } from './ExpertIconField.tsx';

export interface ExpertConfigFormProps {
  readonly formData: ExpertFormData;
  readonly models: readonly ModelOption[];
  readonly onChange: (fields: Partial<ExpertFormData>) => void;
  /** The agent works on the expert. */
  readonly disabled: boolean;
}

/** Everything about an expert that can be filled in by hand. It saves nothing itself. */
export function ExpertConfigForm({ formData, models, onChange, disabled }: ExpertConfigFormProps) {
  const { name_limit, description_limit, system_prompt_limit } =
    useAppSelector(({ global }) => global.agentConfig?.sub_agent_mode) ?? {};

  return (
    // No form of the browser: Enter in the name sends nothing.
    <Form layout="vertical" component="div" className={styles.form}>
      <ExpertIconField
        name={formData.name}
        iconUrl={formData.iconUrl}
        onChange={(iconUrl) => onChange({ iconUrl })}
        disabled={disabled}
      />
      <FormItem label={t('expert_config_name_label')} htmlFor="expert-name" required>
        <Input
          id="expert-name"
          aria-required
          value={formData.name}
          onChange={({ target }) => onChange({ name: target.value })}
          placeholder={t('expert_name_placeholder')}
          maxLength={name_limit || 50}
          showCount
          disabled={disabled}
        />
      </FormItem>
      {models.length > 1 && (
        <FormItem label={t('expert_config_model_label')} htmlFor="expert-model" required>
          <Select
            id="expert-model"
            value={formData.modelOption?.model_type}
            onChange={(type) => onChange({ modelOption: models.find(({ model_type }) => model_type === type) })}
            placeholder={t('sub_agent_model_option_placeholder')}
            options={models.map(({ model_type: value, display_name: label }) => ({ value, label }))}
            disabled={disabled}
          />
        </FormItem>
      )}
      <FormItem label={t('expert_config_description_label')} htmlFor="expert-description" required>
        <Input.TextArea
          id="expert-description"
          aria-required
          value={formData.description}
          onChange={({ target }) => onChange({ description: target.value })}
          placeholder={t('expert_config_description_placeholder')}
          rows={3}
          maxLength={description_limit || 200}
          showCount
          disabled={disabled}
        />
      </FormItem>
      <FormItem label={t('expert_config_instructions_label')} htmlFor="expert-instructions">
        <Input.TextArea
          id="expert-instructions"
          value={formData.instructions}
          onChange={({ target }) => onChange({ instructions: target.value })}
          placeholder={t('expert_config_instructions_placeholder')}
          rows={8}
          maxLength={system_prompt_limit || 50_000}
          showCount
          disabled={disabled}
        />
      </FormItem>
      <ExpertCapabilitiesSection
        mcpCustomConfigs={formData.mcpCustomConfigs}
        subAgents={formData.subAgents}
        environmentVariables={formData.environmentVariables}
        needSupabase={formData.needSupabase}
        onChange={onChange}
        disabled={disabled}
      />
    </Form>
  );
}
