/** An account as administrators see it. */
export interface AdminUserRow {
  id: string
  /** What its owner signs in with: the user ID, or the address of who has none. */
  name: string
  nickname: string
  /** Empty for an account that has none. */
  email: string
  role: string
  /** "oauth" without a password of its own. */
  loginType: 'oauth' | 'password'
}
