/** Converts the web address of an item, as typed by a user, to a valid URL. */
export const webAddress = (text: string) =>
  encodeURI(text.trim().replace(/^(?!https?:\/\/)/i, 'http://'))
    // Doesn't encode characters twice.
    .replace(/%25([\da-f]{2})/gi, '%$1')
