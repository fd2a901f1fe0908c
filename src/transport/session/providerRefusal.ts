const texts = new Map([
  ['account_not_linked', 'provider-not-linked'],
  ['account_already_linked_to_different_user', 'provider-linked-elsewhere'],
  ['email_not_found', 'provider-without-email'],
  ['access_denied', 'provider-cancelled'],
  ['registration_closed', 'registration-closed'],
])

/** Why a sign-in through a provider failed, as a translation key, by the code with which the service leads back here. */
export const providerRefusal = (code: string): string => texts.get(code) ?? 'provider-refused'
