// Chromium cannot learn a new scheme, so the tests show it `https://app` instead of `scheme://app`. No real site has a
// name without a dot.
const SCHEME_HOST = /^(blob:)?https:\/\/(?!localhost\b)([a-z0-9-]+)(?=[/?#]|$)/

export const toProgramAddress = (scheme: string, address: string) => address.replace(SCHEME_HOST, `$1${scheme}://$2`)

export const toChromiumAddress = (scheme: string, address: string) => address.replace(RegExp(`^${scheme}:`), 'https:')
