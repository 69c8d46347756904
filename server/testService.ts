import type { AddressInfo } from 'node:net';
import { createServer } from './createServer';

/** A server of its own for a test file, with the means to steer it and to see what arrived. */
export async function startService(options?: { root?: string }) {
  const server = createServer(options);
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
  const url = `http://127.0.0.1:${(server.address() as AddressInfo).port}`;
  return {
    url,
    control: (body: object) => fetch(`${url}/control`, { method: 'POST', body: JSON.stringify(body) }),
    received: async (): Promise<any> => (await fetch(`${url}/received`)).json(),
    stop(): void {
      server.closeAllConnections();
      server.close();
    },
  };
}
