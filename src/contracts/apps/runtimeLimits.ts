// Without the checking library, because the sandbox loads this too.

export const RPC_PROTOCOL = 1

/** The program that an App runs as its worker. */
export const MAX_BUNDLE_BYTES = 2_097_152

/** The JSON text of a message between the client and a worker. */
export const MAX_MESSAGE_BYTES = 245_760

export const MAX_MESSAGES_PER_WINDOW = 200
export const MESSAGE_RATE_WINDOW_MS = 10_000

export const byteLength = (text: string) => new TextEncoder().encode(text).length
