import { isSame, sign } from './shareKey.ts'

/** Milliseconds for which a file behind a password opens. */
const day = 24 * 60 * 60_000

export interface FileTicket {
  /** Of the share. */
  token: string
  isBehindPassword: boolean
}

/** Lets visitors open files of a share: each address is good for one file, as long as the share lives. */
export class FileTickets {
  readonly #key: Buffer

  constructor(key: Buffer) {
    this.#key = key
  }

  #sign = (storedAs: string, share: string, until: string) => sign(this.#key, `${storedAs} ${share} ${until}`)

  /** The path of a file with a ticket. */
  pathWithTicket(path: string, share: string, isBehindPassword: boolean): string {
    const storedAs = path.split('/').at(-1) ?? ''
    const until = isBehindPassword ? String(Date.now() + day) : '0'
    return `${path}?share=${share}&until=${until}&ticket=${this.#sign(storedAs, share, until)}`
  }

  /** The ticket that an address carries, if it is good for this file. */
  read(storedAs: string, parameters: URLSearchParams): FileTicket | undefined {
    const given = (name: string) => parameters.get(name) ?? ''
    const [share, until] = [given('share'), given('until')]
    if (!share || !until || !isSame(given('ticket'), this.#sign(storedAs, share, until))) return undefined
    const isBehindPassword = until !== '0'
    return isBehindPassword && Number(until) <= Date.now() ? undefined : { token: share, isBehindPassword }
  }
}
