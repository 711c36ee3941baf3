import { Form } from 'antd';
import { type Ref, useState } from 'react';
import type { SubAgent } from '#contract/records/sub-agent.ts';
import type { ToolGroupType } from '#contract/records/sub-agent-codes.ts';
import { t } from '#pages/base/translate.ts';
import { DEFAULT_SUB_AGENT_TOOL_GROUPS } from '#pages/core/chat-constants.ts';
import { isChinaEdition } from '#pages/core/platform.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import { toast } from '#pages/core/toast.ts';
import { FormItem } from '#pages/ui/fields/FormItem.tsx';
import { Input } from '#pages/ui/fields/Input.tsx';
import { Select } from '#pages/ui/fields/Select.tsx';
import { FormFooter } from '#pages/ui/dialogs/FormFooter.tsx';
import { type FormHandle, leaveForm } from '#pages/ui/dialogs/leave-form.ts';
import { useFormHandle } from '#pages/ui/dialogs/use-unsaved.ts';
import { ConnectorChoice } from './ConnectorChoice.tsx';
import { saveSubAgent, type SubAgentRecord } from './save-sub-agent.ts';
import { differs, type FormValues, subAgentValues } from './form-values.ts';
import { ToolGroupChoice } from './ToolGroupChoice.tsx';
import { currentWorkspaceId } from './sub-agent-page.ts';
import { useSubAgentModels } from './use-sub-agent-models.ts';
import styles from './SubAgentCreateEditModal.module.css';

interface SubAgentCreateEditModalProps {
  readonly ref?: Ref<FormHandle>;
  /** The sub-agent to edit; without one a new one is made. Another one needs a form of its own, by its `key`. */
  readonly initialData?: Partial<SubAgent>;
  /** Chosen from the start for a new sub-agent, beside those that it always has. */
  readonly defaultToolGroups?: readonly ToolGroupType[];
  /** Takes the record instead of the service. */
  readonly onDirectSubmit?: (record: SubAgentRecord, isEdit: boolean) => void;
  /** The service has it. */
  readonly onSubmitSuccess?: () => void;
  /** The user leaves the form, and has been asked if something is lost. */
  readonly onClose: () => void;
}

/** The form of a sub-agent, as the content of a dialog. Its handle tells the dialog whether closing loses something. */
export function SubAgentCreateEditModal(props: SubAgentCreateEditModalProps) {
  const { ref, initialData, onDirectSubmit, onSubmitSuccess, onClose } = props;
  const [form] = Form.useForm<FormValues>();
  const [initialValues] = useState(() => subAgentValues(props));
  const [workspaceId] = useState(currentWorkspaceId);
  const [isSaving, setIsSaving] = useState(false);
  const limits = useAppSelector(({ global }) => global.agentConfig?.sub_agent_mode);
  const models = useSubAgentModels(initialData);
  const isEdit = initialData !== undefined;

  const hasUnsavedChanges = () => differs(form.getFieldsValue(true) as FormValues, initialValues);
  useFormHandle(ref, hasUnsavedChanges);

  const save = async ({ model_type, ...values }: FormValues) => {
    const model_option = models.find((model) => model.model_type === model_type);
    const record: SubAgentRecord = { ...values, ...(model_option && { model_option }) };
    if (onDirectSubmit) {
      onDirectSubmit(record, isEdit);
      onClose();
      return;
    }
    setIsSaving(true);
    const isSaved = await saveSubAgent(record, workspaceId, initialData?.id);
    setIsSaving(false);
    if (isSaved) onSubmitSuccess?.();
  };
  const refuse = () => toast.error(t(initialData?.id ? 'sub_agent_update_failed' : 'sub_agent_create_failed'));

  return (
    <Form
      form={form}
      layout="vertical"
      initialValues={initialValues}
      scrollToFirstError={{ focus: true, block: 'center' }}
      onFinish={(values) => void save(values)}
      onFinishFailed={refuse}
    >
      <FormItem name="name" label={t('sub_agent_name')} rules={required(t('sub_agent_name_required'))}>
        <Input
          placeholder={t('sub_agent_name_placeholder')}
          maxLength={limits?.name_limit}
          showCount
          // The button that led here had the focus, and may be gone.
          // oxlint-disable-next-line jsx-a11y/no-autofocus
          autoFocus
        />
      </FormItem>
      <FormItem
        name="description"
        label={t('sub_agent_description')}
        rules={required(t('sub_agent_description_required'))}
      >
        <Input placeholder={t('sub_agent_description_placeholder')} maxLength={limits?.description_limit} showCount />
      </FormItem>
      {!isChinaEdition() && (
        <FormItem name="model_type" label={t('sub_agent_model_option')}>
          <Select
            placeholder={t('sub_agent_model_option_placeholder')}
            options={models.map(({ model_type: value, display_name: label }) => ({ value, label }))}
          />
        </FormItem>
      )}
      <FormItem
        name="system_prompt"
        label={t('sub_agent_system_prompt')}
        rules={required(t('sub_agent_system_prompt_required'))}
      >
        <Input.TextArea
          placeholder={t('sub_agent_system_prompt_placeholder')}
          autoSize={{ minRows: 4, maxRows: 12 }}
          maxLength={limits?.system_prompt_limit}
          showCount
        />
      </FormItem>
      <h3 className={styles.heading}>{t('sub_agent_tools')}</h3>
      <Form.Item name="selected_mcps" noStyle>
        <ConnectorChoice />
      </Form.Item>
      <Form.Item name="tool_groups" noStyle>
        <ToolGroupChoice fixed={DEFAULT_SUB_AGENT_TOOL_GROUPS} />
      </Form.Item>
      <FormFooter
        cancelText={t('general_cancel')}
        saveText={t(isEdit && !onDirectSubmit ? 'general_save' : 'general_confirm')}
        isSaving={isSaving}
        onCancel={() => leaveForm(hasUnsavedChanges(), onClose)}
        onSave={() => form.submit()}
      />
    </Form>
  );
}

const required = (message: string) => [{ required: true, whitespace: true, message }];
