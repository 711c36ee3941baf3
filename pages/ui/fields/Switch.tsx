import { Switch as KitSwitch, type SwitchProps } from 'antd';

export function Switch(props: SwitchProps) {
  return <KitSwitch style={{ backgroundColor: trackColour(props) }} {...props} />;
}

function trackColour({ checked, disabled }: SwitchProps) {
  if (checked) return disabled ? 'var(--text_label_accent_inactive)' : 'var(--icon_interaction_accent_accent)';
  return disabled ? 'var(--icon_interaction_accent_inactive)' : 'var(--bg_interaction_tertiary_press)';
}
