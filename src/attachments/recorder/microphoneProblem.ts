const problems = new Map([
  ['NotAllowedError', 'microphone-blocked'],
  ['NotFoundError', 'no-microphone-found'],
  ['NotReadableError', 'microphone-in-use'],
])

/** Why the microphone can't be used, as a translation key. The browsers' own messages are in English. */
export function microphoneProblem(error: unknown): string {
  // Browsers then have no microphone to allow, as in a home network without a certificate.
  if (!window.isSecureContext) return 'microphone-needs-https'
  const name = error instanceof DOMException ? error.name : ''
  return problems.get(name) ?? 'microphone-permission-denied'
}
