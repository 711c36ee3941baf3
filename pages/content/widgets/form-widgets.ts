import './forms.css';

export {
  GenuiCheckbox,
  GenuiCheckboxGroup,
  GenuiInput,
  GenuiRadio,
  GenuiRadioGroup,
  GenuiTextarea,
} from './form-fields.tsx';
export { GenuiFormPage } from './GenuiFormPage.tsx';
export { GenuiFormWizard } from './GenuiFormWizard.tsx';
