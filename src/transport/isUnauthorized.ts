/** True of what the service answers once a session has ended, and of nothing else that it says. */
export const isUnauthorized = (failure: unknown) => String(failure).includes('Unauthorized')
