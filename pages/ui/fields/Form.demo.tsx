import { Form } from 'antd';
import { useState } from 'react';
import { Checkbox } from './Checkbox.tsx';
import { DemoState, DemoStates } from '../DemoStates.tsx';
import { FormItem } from './FormItem.tsx';
import { Input } from './Input.tsx';
import { NumberStepper } from './NumberStepper.tsx';
import { Radio } from './Radio.tsx';
import { Select } from './Select.tsx';
import { Switch } from './Switch.tsx';

const OPTIONS = [
  { value: 'daily', label: 'Every day' },
  { value: 'weekly', label: 'Every week' },
  { value: 'never', label: 'Never', disabled: true },
];
const WIDTH = { width: 240 };

export default function FormDemo() {
  const [isOn, setIsOn] = useState(true);
  return (
    <>
      <DemoStates>
        <DemoState name="Input">
          <Input aria-label="Name" placeholder="Name" style={WIDTH} />
        </DemoState>
        <DemoState name="filled, clearable">
          <Input aria-label="Title" defaultValue="Weekly report" allowClear style={WIDTH} />
        </DemoState>
        <DemoState name="counted">
          <Input aria-label="Title" defaultValue="Weekly report" showCount maxLength={50} style={WIDTH} />
        </DemoState>
        <DemoState name="disabled">
          <Input aria-label="Name" defaultValue="Fixed" disabled style={WIDTH} />
        </DemoState>
        <DemoState name="Password">
          <Input.Password aria-label="Secret" defaultValue="secret" style={WIDTH} />
        </DemoState>
        <DemoState name="TextArea">
          <Input.TextArea
            aria-label="Instructions"
            placeholder="Instructions"
            rows={3}
            showCount
            maxLength={200}
            style={WIDTH}
          />
        </DemoState>
        <DemoState name="without border">
          <Input.TextArea aria-label="Note" bordered={false} placeholder="Write a note" style={WIDTH} />
        </DemoState>
        <DemoState name="Select">
          <Select aria-label="Repeat" options={OPTIONS} defaultValue="daily" style={WIDTH} />
        </DemoState>
        <DemoState name="with search">
          <Select aria-label="Repeat" options={OPTIONS} showSearch placeholder="Pick one" style={WIDTH} />
        </DemoState>
        <DemoState name="Select, disabled">
          <Select aria-label="Repeat" options={OPTIONS} defaultValue="daily" disabled style={WIDTH} />
        </DemoState>
        <DemoState name="TextArea, disabled">
          <Input.TextArea
            aria-label="Instructions"
            defaultValue="Written by the agent"
            disabled
            showCount
            maxLength={200}
            style={WIDTH}
          />
        </DemoState>
        <DemoState name="Switch">
          <div style={{ display: 'flex', gap: 12 }}>
            <Switch aria-label="Notify me" checked={isOn} onChange={setIsOn} />
            <Switch aria-label="Off" checked={false} />
            <Switch aria-label="On, disabled" checked disabled />
            <Switch aria-label="Off, disabled" checked={false} disabled />
          </div>
        </DemoState>
        <DemoState name="Radio">
          <Radio.Group defaultValue="a">
            <Radio value="a">Daily</Radio>
            <Radio value="b">Weekly</Radio>
            <Radio value="c" disabled>
              Never
            </Radio>
          </Radio.Group>
        </DemoState>
        <DemoState name="Checkbox">
          <div style={{ display: 'flex', gap: 16 }}>
            <Checkbox>Off</Checkbox>
            <Checkbox defaultChecked>On</Checkbox>
            <Checkbox indeterminate>Some</Checkbox>
            <Checkbox disabled checked>
              Disabled
            </Checkbox>
          </div>
        </DemoState>
        <DemoState name="NumberStepper">
          <NumberStepper label="Copies" max={5} minTips="Fewer copies" />
        </DemoState>
      </DemoStates>
      <Form layout="vertical" style={{ width: 360, marginTop: 24 }} initialValues={{ title: '' }}>
        <FormItem name="title" label="Title" rules={[{ required: true, message: 'A title is needed' }]}>
          <Input placeholder="What is it about?" />
        </FormItem>
        <FormItem
          name="failed"
          label="With an error"
          requiredPosition="before"
          required
          validateStatus="error"
          help="This name is taken"
        >
          <Input placeholder="Name" />
        </FormItem>
        <FormItem name="repeat" label="Repeat">
          <Select options={OPTIONS} placeholder="Pick one" />
        </FormItem>
      </Form>
    </>
  );
}
