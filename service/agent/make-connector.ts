import { McpServerSource } from '#contract/records/connector.ts';
import { ToolType } from '#contract/records/tool-type.ts';
import { MARKET } from '../connectors/market.ts';
import type { Script } from './scripts.ts';

/** Makes a connector that the user can add below the answer. */
export const makeConnector: Script = async (turn) => {
  const made = MARKET.find(({ type }) => type === McpServerSource.AgentArtifact);
  if (!made) throw new Error('The market has no connector of the agent');
  const { server_name, exhibit_name, description, mcp_artifact_id: id } = made;
  await turn.say(turn.inLanguage('I will make one that reads the harbour log.', '我来制作一个读取港口日志的连接器。'));
  const env_config = JSON.stringify({ LOG_KEY: { label: 'Log key', required: true } });
  const result = { artifact: { id }, server_name, exhibit_name, description, env_config, args_config: '{}' };
  const args = { server_name, description };
  await turn.cloudStep({ name: 'upload_and_register_mcp_project', type: ToolType.CreateMCPProject, args }, result);
  await turn.say(
    turn.inLanguage(
      'It is ready. Add it with the button below; it asks for a key, and any text will do.',
      '已完成。点击下方按钮即可添加；它会要求一个密钥，任意文本均可。',
    ),
  );
};
