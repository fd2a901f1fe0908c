/** Where the build keeps the scripts, styles and fonts of former versions, for pages that are still open. */
export const formerAddress = (pathname: string) => pathname.replace(/^\/assets\//, '/former/')
