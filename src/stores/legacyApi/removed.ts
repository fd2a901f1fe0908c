const emptyList = async (_input?: unknown): Promise<never[]> => []

/** Stands for procedures that no longer exist: returns an empty list without a request. */
export const removed = { query: emptyList, mutate: emptyList, subscribe: () => ({ unsubscribe() {} }) }
