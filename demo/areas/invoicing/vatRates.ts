/** The VAT rates, with ARCA's id for each. */
export const VAT_RATES = [
  { id: 5, bp: 2100, name: '21 %' },
  { id: 4, bp: 1050, name: '10,5 %' },
  { id: 6, bp: 2700, name: '27 %' },
  { id: 8, bp: 500, name: '5 %' },
  { id: 9, bp: 250, name: '2,5 %' },
  { id: 3, bp: 0, name: '0 %' },
]
