/** Converts the web address of an item, as typed by a user, to a valid URL. */
export const webAddress = (text: string) =>
  encodeURI(/^https?:\/\//i.test(text) ? text : `http://${text}`)
    // Doesn't encode characters twice.
    .replace(/%25([\da-f]{2})/gi, '%$1')
