import { generateKeyPairSync, sign } from 'node:crypto'
import type { SignedChallenge } from '../../src/contracts/agents/desktopBridge.ts'

/** The key of a computer, as the desktop application keeps it. For tests. */
export class TestKey {
  readonly #keys = generateKeyPairSync('ec', { namedCurve: 'P-256' })
  readonly #name: string

  constructor(name: string) {
    this.#name = name
  }

  sign(challenge: string): SignedChallenge {
    const { privateKey: key, publicKey } = this.#keys
    return {
      challenge,
      signature: sign('sha256', Buffer.from(challenge), { key, dsaEncoding: 'ieee-p1363' }).toString(
        'base64url',
      ),
      publicKey: publicKey.export({ type: 'spki', format: 'der' }).toString('base64url'),
      name: this.#name,
      platform: 'linux',
      appVersion: '1.0.0',
      capabilities: ['file.read', 'file.write', 'process.exec'],
    }
  }
}
