/** The accounts library requires an address. This domain never receives mail. */
export const nowhere = '@users.invalid'

/** Empty for an account that has none. */
export const mailAddressOf = ({ email }: { email: string }) => (email.endsWith(nowhere) ? '' : email)
