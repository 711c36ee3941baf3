import { useEffect, useRef } from 'react';
import { McpServerSource } from '#contract/records/connector.ts';
import { t } from '#pages/base/translate.ts';
import { mcpApi } from '#pages/core/api/connectors.ts';
import { toast } from '#pages/core/toast.ts';
import { changeConnectors } from '../change-connectors.ts';
import { connectMcpOauth } from '../connect-mcp-oauth.ts';
import { type AddedServer, listServers, takeServerBack } from './take-server-back.ts';

export interface ServerValues {
  readonly name: string;
  readonly mcpServerUrl: string;
}

/**
 * Adds the server that a form names, and connects it. One that the service can't reach is corrected by the next try, and
 * goes when the form is left.
 */
export function useAddServer(isTeamUser: boolean, onAdded: () => void): (values: ServerValues) => Promise<void> {
  const unreached = useRef<AddedServer>(undefined);
  const isLeft = useRef(false);
  useEffect(
    () => () => {
      isLeft.current = true;
      if (unreached.current) void takeServerBack(unreached.current);
    },
    [],
  );

  const keepOrRemove = async (server: AddedServer) => {
    if (isLeft.current) await takeServerBack(server);
    else unreached.current = server;
  };

  return async ({ name, mcpServerUrl }) => {
    const address = mcpServerUrl.trim();
    const last = unreached.current;
    // The user may leave the form meanwhile: from here on this try says what becomes of the server.
    unreached.current = undefined;
    const { id: server_id, addresses = [], before = await listServers(isTeamUser) } = last ?? {};
    const server = { server_name: name.trim(), base_url: address, server_id };
    const send = () => mcpApi.addOrEditServer({ ...server, mcp_server_type: McpServerSource.UserCustomized });
    const answer = await changeConnectors(send, t('add_mcp_failed'));
    if (!answer) {
      if (last) await keepOrRemove(last);
      return;
    }
    const id = answer.info?.server_id;
    if (!id) {
      toast.error(t('mcp_server_id_missing'));
      return;
    }
    const added = { id, addresses: [...addresses, address], before };
    if (!isLeft.current && (await connectMcpOauth(id)) !== 'failed') onAdded();
    else await keepOrRemove(added);
  };
}
