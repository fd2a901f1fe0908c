import { unsendableNames } from '../../src/contracts/unsendableNames.ts'

/** Parses stored JSON without members that superjson refuses to serialize. Older versions stored them. */
export const readStored = (json: string) =>
  JSON.parse(json, (name, value) => (unsendableNames.has(name) ? undefined : value))
