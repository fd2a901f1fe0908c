import { unsendableNames } from '../../src/contracts/sharedInputs.ts'

/** Reads a stored value without the members that cannot be sent: an older version stored them. */
export const readStored = (json: string) =>
  JSON.parse(json, (name, value) => (unsendableNames.has(name) ? undefined : value))
