import { isIPv6 } from 'node:net'
import { join } from 'node:path'
import { isThisMachine } from './http/isThisMachine.ts'

export interface MailSettings {
  /** The address of the mail server, with the password. */
  server: string
  /** The sender. */
  from: string
}

export interface Settings {
  port: number
  /** The address to listen on, all of the machine's if undefined. */
  host?: string
  dataFolder: string
  /** The public URL, used in mails. */
  publicOrigin: string
  /** Other origins that may send requests with credentials. */
  pageOrigins: string[]
  /** Addresses of reverse proxies, whose word on the client's own address counts. */
  trustedProxies: string[]
  verifyEmail: boolean
  /** Without it, mails are stored only. */
  mail?: MailSettings
  /** Limit of uploaded files. */
  maxUploadMegabytes: number
  /** Limits of an imported archive, and of its unpacked size. */
  maxImportGigabytes: number
  maxUnpackedImportGigabytes: number
  /** Signs session cookies. Generated and stored in the data folder by default. */
  secret?: string
  /** Adds a model that works without a provider, for every user. */
  hasDemoModel: boolean
  /** Lets models and webhooks, whose addresses people type, be on this machine and in its network. */
  allowsPrivateAddresses: boolean
  /** Rate limit against brute force, per address; 0 disables it. */
  signInsPerMinute: number
}

/** People write lists with a space behind each comma, too. */
const listIn = (setting = '') =>
  setting
    .split(',')
    .map((entry) => entry.trim())
    .filter(Boolean)

/** People copy the address with its last slash, which no page's origin has. */
function originIn(setting: string): string {
  const url = URL.parse(setting)
  if (url && /^https?:$/.test(url.protocol)) return url.origin
  throw new Error(`QUENZO_ORIGIN must be an address such as https://notes.example, not "${setting}"`)
}

/** A limit that can't be read leaves the usual one: an update must not lock out people whose service has run with it. */
function limitIn(env: NodeJS.ProcessEnv, name: string, usual: number): number {
  const limit = Number(env[name] || usual)
  if (limit >= 0 && limit <= Number.MAX_SAFE_INTEGER) return limit
  console.error(`${name} must be a number, not "${env[name]}". Until it is one, ${usual} holds.`)
  return usual
}

/** The errors don't quote the address, which has a password. */
function mailIn({
  QUENZO_MAIL: server,
  QUENZO_MAIL_FROM: from,
}: NodeJS.ProcessEnv): MailSettings | undefined {
  if (!server) return undefined
  // These characters of a password would end the address early.
  if (!/^smtps?:\/\/[^/?#]+\/?$/.test(server) || !URL.canParse(server)) {
    throw new Error(
      'QUENZO_MAIL must be an address such as smtps://name:password@mail.example, with %2F for "/", %3F for "?", %23 for "#" and %25 for "%"',
    )
  }
  if (from?.includes('@')) return { server, from }
  throw new Error('QUENZO_MAIL needs QUENZO_MAIL_FROM, the sender of the mails, such as notes@mail.example')
}

function portIn({ PORT }: NodeJS.ProcessEnv): number {
  const port = Number(PORT || 3333)
  if (Number.isInteger(port) && port >= 0 && port <= 65_535) return port
  throw new Error(`PORT must be a number up to 65535, not "${PORT}"`)
}

/** Where the service reaches itself: many a machine can't do so by its public address. */
export function localOrigin({ host, port }: Pick<Settings, 'host' | 'port'>): string {
  const isAnyAddress = !host || host === '::' || host === '0.0.0.0'
  return `http://${isAnyAddress ? 'localhost' : isIPv6(host) ? `[${host}]` : host}:${port}`
}

export function readSettings(env: NodeJS.ProcessEnv): Settings {
  const port = portIn(env)
  // Anybody in the same network could sign up.
  const host = env.QUENZO_HOST || (env.QUENZO_ORIGIN ? undefined : '127.0.0.1')
  return {
    port,
    host,
    dataFolder: env.QUENZO_DATA || join(import.meta.dirname, '..', '.data'),
    publicOrigin: env.QUENZO_ORIGIN ? originIn(env.QUENZO_ORIGIN) : `http://localhost:${port}`,
    pageOrigins: listIn(env.QUENZO_PAGE_ORIGINS),
    trustedProxies: listIn(env.QUENZO_PROXY),
    verifyEmail: env.QUENZO_VERIFY_EMAIL === '1',
    mail: mailIn(env),
    maxUploadMegabytes: limitIn(env, 'QUENZO_MAX_UPLOAD_MB', 1024),
    maxImportGigabytes: limitIn(env, 'QUENZO_MAX_IMPORT_GB', 16),
    maxUnpackedImportGigabytes: limitIn(env, 'QUENZO_MAX_UNPACKED_IMPORT_GB', 64),
    hasDemoModel: env.QUENZO_DEMO_MODEL === '1',
    // Everybody who can sign up would reach the other services of this machine. Behind a proxy, that is everybody.
    allowsPrivateAddresses: env.QUENZO_PRIVATE_MODELS === '1' || (!env.QUENZO_ORIGIN && isThisMachine(host)),
    secret: env.QUENZO_SECRET,
    signInsPerMinute: limitIn(env, 'QUENZO_SIGN_INS_PER_MINUTE', 60),
  }
}
