import { memo } from 'react';
import type { ModelOption } from '#contract/records/chat.ts';
import { t } from '#pages/base/translate.ts';
import { FormItem } from '#pages/ui/fields/FormItem.tsx';
import { Select } from '#pages/ui/fields/Select.tsx';
import type { ExpertConfigFormProps } from './ExpertConfigForm.tsx';

interface ModelFieldProps extends Omit<ExpertConfigFormProps, 'formData'> {
  readonly chosen?: ModelOption;
}

/** The model that the expert works with, where there is a choice. */
export const ModelField = memo(function ModelField({ models, chosen, onChange, disabled }: ModelFieldProps) {
  if (models.length <= 1) return null;
  return (
    <FormItem label={t('expert_config_model_label')} htmlFor="expert-model" required>
      <Select
        id="expert-model"
        value={chosen?.model_type}
        onChange={(type) => onChange({ modelOption: models.find(({ model_type }) => model_type === type) })}
        placeholder={t('sub_agent_model_option_placeholder')}
        options={models.map(({ model_type: value, display_name: label }) => ({ value, label }))}
        disabled={disabled}
      />
    </FormItem>
  );
});
