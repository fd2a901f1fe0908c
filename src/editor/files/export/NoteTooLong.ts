/** A picture of the whole note would have letters that nobody can read. */
export class NoteTooLong extends Error {}
