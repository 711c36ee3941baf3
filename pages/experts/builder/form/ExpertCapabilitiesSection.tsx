import { memo } from 'react';
import { t } from '#pages/base/translate.ts';
import { FormItem } from '#pages/ui/fields/FormItem.tsx';
import { Switch } from '#pages/ui/fields/Switch.tsx';
import type { ExpertFormData } from '../draft-form.ts';
import { ConnectorBox } from './ConnectorBox.tsx';
import styles from './ExpertCapabilitiesSection.module.css';
import type { ExpertConfigFormProps } from './ExpertConfigForm.tsx';
import { SubAgentBox } from './SubAgentBox.tsx';
import { VariableBox } from './VariableBox.tsx';

type Capabilities = 'mcpCustomConfigs' | 'subAgents' | 'environmentVariables' | 'needSupabase';
type ExpertCapabilitiesSectionProps = Pick<ExpertFormData, Capabilities> &
  Pick<ExpertConfigFormProps, 'onChange' | 'disabled'>;

/** What the expert can work with. Typing in the fields above does not draw it again. */
export const ExpertCapabilitiesSection = memo(function ExpertCapabilitiesSection(
  props: ExpertCapabilitiesSectionProps,
) {
  const { mcpCustomConfigs, subAgents, environmentVariables, needSupabase, onChange, disabled } = props;
  return (
    <section aria-labelledby="expert-capabilities">
      <h3 id="expert-capabilities" className={styles.heading}>
        {t('expert_config_capabilities_label')}
      </h3>
      <FormItem label={t('expert_config_mcp_label')}>
        <ConnectorBox
          chosen={mcpCustomConfigs}
          onChange={(chosen) => onChange({ mcpCustomConfigs: chosen })}
          disabled={disabled}
        />
      </FormItem>
      <FormItem label={t('expert_config_subagent_label')}>
        <SubAgentBox
          subAgents={subAgents}
          onChange={(changed) => onChange({ subAgents: changed })}
          disabled={disabled}
        />
      </FormItem>
      <FormItem label={t('expert_config_env_vars_label')}>
        <VariableBox
          variables={environmentVariables}
          onChange={(changed) => onChange({ environmentVariables: changed })}
          disabled={disabled}
        />
      </FormItem>
      <div className={styles.database}>
        <div>
          <label htmlFor="expert-database">{t('expert_config_supabase_label')}</label>
          <p className={styles.description}>{t('expert_config_supabase_description')}</p>
        </div>
        <Switch
          id="expert-database"
          checked={needSupabase}
          onChange={(isNeeded) => onChange({ needSupabase: isNeeded })}
          disabled={disabled}
        />
      </div>
    </section>
  );
});
