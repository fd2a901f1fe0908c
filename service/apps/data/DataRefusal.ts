/** Refuses a call for an App's data, with a code that the App can act on. */
export class DataRefusal extends Error {
  readonly status: number
  readonly code: string

  constructor(status: number, code: string, message = code) {
    super(message)
    this.status = status
    this.code = code
  }
}

export const versionConflict = () => new DataRefusal(409, 'VERSION_CONFLICT')
