/** Without letters and digits that look alike. */
const characters = 'abcdefghijkmnopqrstuvwxyzABCDEFGHJKLMNPQRSTUVWXYZ23456789-_.!+'

export function newPassword(length: number): string {
  let password = ''
  while (password.length < length) {
    const [byte = 0] = crypto.getRandomValues(new Uint8Array(1))
    // A remainder of all 256 values would favour the first characters.
    if (byte < 256 - (256 % characters.length)) password += characters[byte % characters.length]
  }
  return password
}
