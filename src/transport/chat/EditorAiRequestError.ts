/** The service has refused a command on a note's text. */
export class EditorAiRequestError extends Error {
  override readonly name = 'EditorAiRequestError'
  readonly status: number
  readonly code: string

  constructor(status: number, code: string, message: string) {
    super(message)
    this.status = status
    this.code = code
  }

  static async fromResponse(response: Response): Promise<EditorAiRequestError> {
    const { status } = response
    const body: { error?: string; message?: string } | null = await response.json().catch(() => null)
    const code = body?.error || `http_${status}`
    return new EditorAiRequestError(status, code, body?.message || code)
  }
}
