/**
 * A refund to a patient, of which a doctor bears a part. The server knows its type whatever that is called; where it
 * doesn't say, the name tells it, in capitals.
 */
export const iadeMi = (tur: { ad: string; iade?: boolean } | undefined) => tur?.iade ?? /İADE|IADE/.test(tur?.ad ?? '')
