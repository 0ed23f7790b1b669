/** Whether a text looks like a token that the server puts into the fragment of a link. */
export const isLinkToken = (text: string) => /^[\w-]{43}$/.test(text)
