import type { FormInstance } from 'antd';

/** The fields of a form when all are right. Otherwise they say what is wrong with them, and the first wrong one gets the focus. */
export async function validFields<Fields>(form: FormInstance<Fields>): Promise<Fields | undefined> {
  try {
    return await form.validateFields();
  } catch (error) {
    const [wrong] = (error as { errorFields: { name: (string | number)[] }[] }).errorFields;
    if (wrong) form.focusField(wrong.name as Parameters<typeof form.focusField>[0]);
    return undefined;
  }
}
