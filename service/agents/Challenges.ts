import { randomBytes } from 'node:crypto'

interface Subject {
  userId: string
  purpose: 'enrolment' | 'localRun' | 'relay'
  deviceId?: string
}

const lifetimeMs = 120_000

/** Texts for computers to sign, which proves that they hold their key now. Each works once, for what it was made for. */
export class Challenges {
  readonly #open = new Map<string, { subject: string; expiresAt: number }>()

  issue(subject: Subject): string {
    for (const [challenge, { expiresAt }] of this.#open) {
      if (expiresAt <= Date.now()) this.#open.delete(challenge)
    }
    const challenge = `quenzo-${subject.purpose}-${randomBytes(32).toString('base64url')}`
    this.#open.set(challenge, { subject: nameOf(subject), expiresAt: Date.now() + lifetimeMs })
    return challenge
  }

  /** Uses a challenge up, even with the wrong subject. */
  take(challenge: string, subject: Subject): boolean {
    const issued = this.#open.get(challenge)
    this.#open.delete(challenge)
    return issued !== undefined && issued.subject === nameOf(subject) && issued.expiresAt > Date.now()
  }
}

const nameOf = ({ userId, purpose, deviceId = '' }: Subject) => [userId, purpose, deviceId].join(' ')
