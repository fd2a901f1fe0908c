import { isSame, sign } from '../secretKey.ts'

/** Milliseconds until a signed URL expires, if the share has a password. */
const day = 24 * 60 * 60_000

export interface FileTicket {
  /** The share's token. */
  token: string
  isBehindPassword: boolean
}

/** Signs file URLs for visitors of a share. Each is valid for one file, while the share exists. */
export class FileTickets {
  readonly #key: Buffer

  constructor(key: Buffer) {
    this.#key = key
  }

  #sign = (storedAs: string, share: string, until: string) => sign(this.#key, `${storedAs} ${share} ${until}`)

  /** Returns a signed URL path. */
  pathWithTicket(path: string, share: string, isBehindPassword: boolean): string {
    const storedAs = path.split('/').at(-1) ?? ''
    const until = isBehindPassword ? String(Date.now() + day) : '0'
    return `${path}?share=${share}&until=${until}&ticket=${this.#sign(storedAs, share, until)}`
  }

  /** Verifies a signed URL. */
  read(storedAs: string, parameters: URLSearchParams): FileTicket | undefined {
    const given = (name: string) => parameters.get(name) ?? ''
    const [share, until] = [given('share'), given('until')]
    if (!share || !until || !isSame(given('ticket'), this.#sign(storedAs, share, until))) return undefined
    const isBehindPassword = until !== '0'
    return isBehindPassword && Number(until) <= Date.now() ? undefined : { token: share, isBehindPassword }
  }
}
