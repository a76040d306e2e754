/*
 * Passes plain requests and upgraded connections on to one address. For the first, serve streams
 * the request out and the answer back; for the second, connect joins both sockets once the far
 * server agrees to upgrade.
 */
import { request as ask, type IncomingMessage, type ServerResponse } from 'node:http';
import type { Duplex } from 'node:stream';

/** Hands what the browser asks on to another server of this machine, live connections included. */
export function createForwarding(address: string) {
  const { hostname, port, host, origin } = new URL(address);
  // Host, and origin where the browser sent one, are replaced by the target's own, so that server
  // sees a request meant for itself.
  const forward = ({ method, url, headers }: IncomingMessage) =>
    ask({ hostname, port, method, path: url, headers: { ...headers, host, ...(headers.origin && { origin }) } });

  return {
    async serve(request: IncomingMessage, response: ServerResponse) {
      const onward = forward(request);
      onward.on('response', (answer) => {
        response.writeHead(answer.statusCode!, answer.headers);
        answer.pipe(response);
      });
      onward.on('error', () => response.destroy());
      request.pipe(onward);
    },

    connect(request: IncomingMessage, socket: Duplex) {
      const onward = forward(request);
      onward.on('upgrade', ({ statusCode, statusMessage, rawHeaders }, far, first) => {
        // rawHeaders alternates names and values: 'Upgrade', 'websocket' becomes one line,
        // 'Upgrade: websocket'.
        const headers = rawHeaders.map((text, index) => text + (index % 2 === 0 ? ': ' : '\r\n')).join('');
        socket.write(`HTTP/1.1 ${statusCode} ${statusMessage}\r\n${headers}\r\n`);
        socket.write(first);
        far.on('error', () => socket.destroy());
        socket.on('error', () => far.destroy());
        far.pipe(socket).pipe(far);
      });
      // An ordinary response means that the upgrade was declined.
      onward.on('response', () => socket.destroy());
      onward.on('error', () => socket.destroy());
      onward.end();
    },
  };
}
