import { formatQuantity, looksLikeThousands, readQuantity } from '../../shared/figures.ts'

/** In a quantity or a rate the point is always the decimal mark: whoever writes "1.450" must hear of it. */
export const thousandsWarning = (text: string) =>
  looksLikeThousands(text)
    ? `${text} se toma como ${formatQuantity(readQuantity(text))}. Los miles van sin separador.`
    : ''
