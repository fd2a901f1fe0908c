/** Whether a page is for other readers too: something shared, or a blog. */
export const isPublicPath = (path: string) => path.includes('share') || /^\/(?:blog\/|@)/.test(path)
