import { inspect } from 'node:util'

/** For errors that can quote a request, which would fill the log with lines of 1 MB. */
export const logError = (error: unknown) => console.error(inspect(error).replaceAll(/^(.{1000}).+/gm, '$1…'))
