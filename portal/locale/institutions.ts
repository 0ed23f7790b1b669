/**
 * Links each bank, card, delivery service or other institution to one logo file, together with the
 * spellings under which it may turn up. One entry can gather several spellings, so `GaliciaMas`
 * and `bancodegalicia` both lead to `bancos/galicia`, which stands for
 * `/entidades/bancos/galicia.png`. `names` keep the server's exact capitals and spaces, as in
 * `Banco Patagonia`, while `aliases` are lowercase letters without spaces or accents. An alias in
 * any other form could not equal a normalized text. The type is local to the module, and other
 * code gets the data through the exported table.
 */
type Institution = {
  /** The path of the logo below `/entidades/`, without `.png`. */
  file: string
  /** The names that the server uses. */
  names: string[]
  /** Other names, from users and bank statements. They must look like the results of `normalizeInstitutionName`. */
  aliases?: string[]
}

/**
 * No name or alias occurs in two entries, so a spelling points to one logo whatever the order of
 * the table. Keep that when adding one: a repeated spelling would make the result depend on which
 * entry is found first. Similar names may belong to different logos. `PrismaStandard` is listed
 * under `payway`, but `PrismaPremium`, `PrismaFTP` and the alias `prisma` under `prisma`; `Banco
 * Patagonia` is a bank, and `Patagonia365` a card. Longer forms are listed in full, such as
 * `bancomacrosa` beside `bancomacro`. The first part of `file` is the folder of the image, so it
 * must change if the image moves.
 */
export const INSTITUTIONS: Institution[] = [
  { file: 'bancos/bbva', names: ['BBVA'], aliases: ['bbvafrances', 'bbvabancofrancessa', 'bancofrances'] },
  { file: 'bancos/chubut', names: ['Chubut'], aliases: ['bancodelchubut'] },
  { file: 'bancos/ciudad', names: ['Ciudad'], aliases: ['bancociudad', 'bancociudaddebuenosaires'] },
  { file: 'bancos/credicoop', names: ['Credicoop'], aliases: ['bancocredicoop', 'bancocredicoopcooperativolimitado'] },
  {
    file: 'bancos/galicia',
    names: ['Galicia', 'GaliciaMas'],
    aliases: ['bancogalicia', 'bancodegalicia', 'bancogaliciaybuenosaires', 'bancodegaliciaybuenosaires'],
  },
  { file: 'bancos/icbc', names: ['ICBC'], aliases: ['bancoicbc', 'icbcargentina'] },
  { file: 'bancos/macro', names: ['Macro'], aliases: ['bancomacro', 'bancomacrosa'] },
  {
    file: 'bancos/nacion',
    names: ['Nacion'],
    aliases: ['banconacion', 'banconacionargentina', 'bancodelanacionargentina'],
  },
  { file: 'bancos/nbch', names: ['NBCH'], aliases: ['bancodelchaco', 'nuevobancodelchaco'] },
  { file: 'bancos/patagonia', names: ['Banco Patagonia'] },
  { file: 'bancos/provincia', names: ['Provincia'], aliases: ['bancoprovincia', 'bancoprovinciadebuenosaires'] },
  {
    file: 'bancos/santander',
    names: ['Santander'],
    aliases: ['bancosantander', 'bancosantanderrio', 'bancosantanderriosa', 'santanderrio', 'bancosantanderargentina'],
  },
  { file: 'tarjetas/amex', names: ['AmEx', 'AmExFTP'], aliases: ['americanexpress', 'americanexpressftp'] },
  { file: 'tarjetas/appa', names: ['Appa'] },
  { file: 'tarjetas/bbps', names: ['BBPS'] },
  { file: 'tarjetas/cabal', names: ['CABAL'] },
  { file: 'tarjetas/clover', names: ['CLOVER'] },
  { file: 'tarjetas/data', names: ['Data'] },
  { file: 'tarjetas/diners', names: ['Diners'], aliases: ['dinersclub'] },
  { file: 'tarjetas/discover', names: ['Discover'] },
  { file: 'tarjetas/elebar', names: ['Elebar'] },
  { file: 'tarjetas/favacard', names: ['FavaCard'] },
  { file: 'tarjetas/fiserv', names: ['Fiserv', 'FiservPortal'] },
  { file: 'tarjetas/getnet', names: ['GetNet'] },
  { file: 'tarjetas/gocuotas', names: ['GoCuotas'] },
  { file: 'tarjetas/maestro', names: ['Maestro'] },
  { file: 'tarjetas/mastercard', names: ['Mastercard'], aliases: ['mastercarddebito', 'mastercardcredito'] },
  { file: 'tarjetas/mercadolibre', names: ['MercadoLibre'] },
  { file: 'tarjetas/mercadopago', names: ['MercadoPago'] },
  { file: 'tarjetas/modo', names: ['MODO'] },
  {
    file: 'tarjetas/naranjax',
    names: ['Naranja', 'NaranjaPortal', 'NaranjaOnline'],
    aliases: ['naranjax', 'naranjaxportal', 'tarjetanaranja'],
  },
  { file: 'tarjetas/nave', names: ['Nave'] },
  { file: 'tarjetas/nuevacard', names: ['NuevaCard'] },
  { file: 'tarjetas/pagofacil', names: ['PagoFacil'] },
  { file: 'tarjetas/patagonia365', names: ['Patagonia365'] },
  { file: 'tarjetas/payway', names: ['Payway', 'PrismaStandard'] },
  { file: 'tarjetas/pluspagos', names: ['PlusPagos'] },
  { file: 'tarjetas/prisma', names: ['PrismaPremium', 'PrismaFTP'], aliases: ['prisma'] },
  { file: 'tarjetas/rapipago', names: ['Rapipago'] },
  { file: 'tarjetas/sol', names: ['SOL'] },
  { file: 'tarjetas/sucredito', names: ['Sucredito'], aliases: ['tarjetasucredito'] },
  { file: 'tarjetas/titanio', names: ['Titanio'] },
  { file: 'tarjetas/tuya', names: ['Tuya'] },
  { file: 'tarjetas/ultra', names: ['Ultra'] },
  { file: 'tarjetas/visa', names: ['Visa'], aliases: ['visadebito', 'visacredito'] },
  { file: 'delivery/pedidosya', names: ['PedidosYa'] },
  { file: 'delivery/rappi', names: ['Rappi', 'RappiMiTienda', 'RappiPartners'] },
  { file: 'erp/presea', names: ['Presea'] },
  { file: 'gobierno/arca', names: ['ARCA'], aliases: ['arcaexafip'] },
]
