import { z } from 'zod'
import { isSame, sign } from '../../secretKey.ts'

const claims = z.object({
  userId: z.string(),
  /** The sign-in that has asked for the ticket. */
  signInId: z.string(),
  role: z.enum(['device', 'controller']),
  deviceId: z.string(),
  sessionId: z.string(),
})

/** Who connects to the relay, and to which computer. */
export type RelayClaims = z.output<typeof claims>

const lifetimeSeconds = 3600
const encode = (value: object) => Buffer.from(JSON.stringify(value)).toString('base64url')

/** Signed permissions to connect, as JSON Web Tokens. Clients read when they expire. */
export class RelayTickets {
  readonly #key: Buffer

  constructor(key: Buffer) {
    this.#key = key
  }

  issue(holder: RelayClaims): string {
    const exp = Math.floor(Date.now() / 1000) + lifetimeSeconds
    const content = `${encode({ alg: 'HS256', typ: 'JWT' })}.${encode({ ...holder, exp })}`
    return `${content}.${sign(this.#key, content)}`
  }

  read(ticket: string): RelayClaims | undefined {
    const [head, body = '', signature = ''] = ticket.split('.')
    if (!isSame(signature, sign(this.#key, `${head}.${body}`))) return undefined
    const { exp, ...holder } = JSON.parse(Buffer.from(body, 'base64url').toString())
    return exp * 1000 > Date.now() ? claims.parse(holder) : undefined
  }
}
