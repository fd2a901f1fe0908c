type Code =
  'NOT_INDEXED' | 'HTTP_ERROR' | 'RELEASE_MISMATCH' | 'INTEGRITY_ERROR' | 'INVALID_SVG' | 'INVALID_LOCALE'

/** A file of an App could not be loaded, or is not the one that was published. */
export class ArtifactResourceLoadError extends Error {
  override readonly name = 'ArtifactResourceLoadError'
  readonly code: Code

  constructor(code: Code) {
    super(code)
    this.code = code
  }
}
