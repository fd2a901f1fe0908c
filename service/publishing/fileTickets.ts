import { isSame, sign } from '../secretKey.ts'

/** Milliseconds until a signed URL expires, if the share has a password. */
const day = 24 * 60 * 60_000

export interface FileTicket {
  /** The share's token. */
  token: string
  /** Whether it was given to somebody who has typed this password. */
  knows: (password: string) => boolean
}

/** Signs file URLs for visitors of a share. Each is valid for one file, while the share exists. */
export class FileTickets {
  readonly #key: Buffer

  constructor(key: Buffer) {
    this.#key = key
  }

  #sign = (storedAs: string, share: string, until: string) => sign(this.#key, `${storedAs} ${share} ${until}`)

  #proofOf = (share: string, password: string) => sign(this.#key, `password of ${share} ${password}`)

  /** Returns a signed URL path. It also ends when the share gets another password. */
  pathWithTicket(path: string, share: string, password: string | null = null): string {
    const storedAs = path.split('/').at(-1) ?? ''
    const until = password === null ? '0' : String(Date.now() + day)
    const proof = password === null ? '' : `&proof=${this.#proofOf(share, password)}`
    return `${path}?share=${share}&until=${until}&ticket=${this.#sign(storedAs, share, until)}${proof}`
  }

  /** Verifies a signed URL. */
  read(storedAs: string, parameters: URLSearchParams): FileTicket | undefined {
    const given = (name: string) => parameters.get(name) ?? ''
    const [share, until] = [given('share'), given('until')]
    if (!share || !until || !isSame(given('ticket'), this.#sign(storedAs, share, until))) return undefined
    if (until !== '0' && Number(until) <= Date.now()) return undefined
    return { token: share, knows: (password) => isSame(given('proof'), this.#proofOf(share, password)) }
  }
}
