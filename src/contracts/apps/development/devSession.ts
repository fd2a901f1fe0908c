import * as z from 'zod/mini'
import { textOf } from '../schemaParts.ts'

export const DEV_PROTOCOL = 1

/** Where the tools of App makers list what runs on this machine. */
export const DEV_SERVER_PORT = 52123

const loopbackHosts = ['127.0.0.1', 'localhost', '[::1]']

export const isLoopbackHost = (hostname: string) => loopbackHosts.includes(hostname)

/** Whether an address leads to a socket on this machine, without credentials. */
export const isLoopbackSocket = ({ protocol, hostname, username, password }: URL) =>
  protocol === 'ws:' && isLoopbackHost(hostname) && !username && !password

export const devIdentifier = textOf(8, 128).check(z.regex(/^[\w.:-]+$/))
export const devToken = textOf(32, 256).check(z.regex(/^[\w-]+$/))

export const devAppIdPattern = /^[a-z][a-z\d]*(?:[.-][a-z\d]+)+$/
export const devAppId = textOf(3, 96).check(z.regex(devAppIdPattern))

const devAppSession = z.strictObject({
  appId: devAppId,
  sessionId: devIdentifier,
  /** The secret of this session. */
  pairingToken: devToken,
  transport: z
    .string()
    .check(
      z.refine(
        (address) => URL.canParse(address) && isLoopbackSocket(new URL(address)),
        'Development transport must use a loopback WebSocket',
      ),
    ),
})

/** An App that its maker runs on this machine. */
export type DevAppSession = z.output<typeof devAppSession>

export const devSessionList = z.strictObject({
  version: z.literal(1),
  apps: z.array(devAppSession).check(z.maxLength(64)),
})
