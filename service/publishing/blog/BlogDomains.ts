import { createHmac } from 'node:crypto'

/** CNAME targets for blogs with their own domain: one subdomain of the service per account. */
export class BlogDomains {
  readonly #host: string
  readonly #key: Buffer

  constructor(host: string, key: Buffer) {
    this.#host = host
    this.#key = key
  }

  /**
   * Returns the account's CNAME target. With a target shared by all accounts, anyone could claim a domain that points
   * here.
   */
  targetOf(ownerId: string): string {
    const token = createHmac('sha256', this.#key).update(`domain of ${ownerId}`).digest('hex').slice(0, 20)
    return `${token}.${this.#host}`
  }

  /** Whether a domain is the service's host or a subdomain of it. */
  isOwn = (domain: string) => domain === this.#host || domain.endsWith(`.${this.#host}`)
}
