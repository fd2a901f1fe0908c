const visible = /[^\p{Default_Ignorable_Code_Point}\p{Cf}\p{Cc}\p{Z}\u2800]/u

/** Whether nothing of a name can be seen. It may consist of zero-width characters, for example. */
export const isInvisible = (name: string): boolean => !visible.test(name)
