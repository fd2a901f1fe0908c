/** Whether an address names something that lives only in the page that made it. */
export const isBlobUrl = (url: unknown): boolean => typeof url === 'string' && /^\s*blob:/i.test(url)
