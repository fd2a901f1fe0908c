import { createHmac } from 'node:crypto'

/** Where the domains of blogs must point: to a name below the service's own host that belongs to one account. */
export class BlogDomains {
  readonly #host: string
  readonly #key: Buffer

  constructor(host: string, key: Buffer) {
    this.#host = host
    this.#key = key
  }

  /** Proves whose a domain is. A name for all accounts would let anybody claim each domain that points here. */
  targetOf(ownerId: string): string {
    const token = createHmac('sha256', this.#key).update(`domain of ${ownerId}`).digest('hex').slice(0, 20)
    return `${token}.${this.#host}`
  }

  /** Whether a name belongs to the service itself, such as its "www." address. */
  isOwn = (domain: string) => domain === this.#host || domain.endsWith(`.${this.#host}`)
}
