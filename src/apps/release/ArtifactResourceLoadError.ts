type Code =
  'NOT_INDEXED' | 'HTTP_ERROR' | 'RELEASE_MISMATCH' | 'INTEGRITY_ERROR' | 'INVALID_SVG' | 'INVALID_LOCALE'

/** Loading an App's file has failed, or the file differs from the published one. */
export class ArtifactResourceLoadError extends Error {
  override readonly name = 'ArtifactResourceLoadError'
  readonly code: Code

  constructor(code: Code) {
    super(code)
    this.code = code
  }
}
