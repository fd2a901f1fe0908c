/** The service's id of the answer that a turn has given. */
export const answerId = (turnId: string) => `a-${turnId}`
