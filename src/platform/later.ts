/** Settles after so many milliseconds. */
export const later = (delay: number) => new Promise<undefined>((resolve) => setTimeout(resolve, delay))
