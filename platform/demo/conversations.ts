/** A chat message: its author is the operator who asked for help, or one of those who help. */
type Line = [speaker: 'operator' | 'helper' | 'leader', text: string, minutesLater?: number]

/**
 * A request for help together with the chat about it, both written out by hand. Title, problem,
 * item and category describe the request, and the chat refers back to them, so the figures in the
 * texts belong together: a temperature changed in a problem has to be changed in its messages too.
 * All five fields are required, which is why even a request without a chat has its empty list.
 */
export interface Story {
  title: string
  problem: string
  item: string
  category: string
  /**
   * The messages in the order of the conversation, which the texts rely on because they answer one
   * another. The third value of a message can be left out, so code that adds up the minutes has to
   * allow for undefined. An empty list means that nobody has written anything yet.
   */
  lines: Line[]
}

/**
 * These requests concern single machines, and their categories also occur in maintenanceTasks.ts.
 * In the first chat the numbers of minutes add up to 70 (2 + 3 + 2 + 6 + 14 + 25 + 18), and one
 * message has none. The last two requests have no messages, which covers the case of an empty
 * chat.
 */
export const maintenanceStories: Story[] = [
  {
    title: 'Spindle runs hot', problem: 'After an hour the temperature of the spindle climbs above 70 °C and the machine slows down by itself.',
    item: 'Lathe TR-40', category: 'Overheating',
    lines: [
      ['operator', 'Hello, the spindle is at 74 °C again. I have taken the feed down to 60 %.', 2],
      ['helper', 'Seen it. Is the coolant flowing, or only dripping?', 3],
      ['operator', 'It comes in bursts. The pump sounds different from yesterday.'],
      ['helper', 'That sounds like the filter. Please stop after this piece, I’ll be there in ten minutes.', 2],
      ['operator', 'Stopped. 41 pieces are done, the rest waits.', 6],
      ['helper', 'The filter is full of chips. I am rinsing it and will bring a new one from the store.', 14],
      ['helper', 'Can you call me when it is back at 60 °C? I want to see the display.', 25],
      ['operator', '58 °C now and steady.', 18],
    ],
  },
  {
    title: 'Oil under the press', problem: 'A small puddle each morning, about a glass. The pressure holds during the shift.',
    item: 'Press PR-12', category: 'Leak',
    lines: [
      ['operator', 'There it is again. I put a tray under it so that nobody slips.', 4],
      ['helper', 'Thanks. Left or right cylinder?', 9],
      ['operator', 'Left, at the lower flange.'],
      ['helper', 'A seal then. We have one of that size, I need the press for half an hour after the break.', 5],
      ['operator', 'Fine, we build the small pumps until then.', 2],
    ],
  },
  {
    title: 'Burner goes out', problem: 'The oven loses its flame two or three times an hour and starts again by itself.',
    item: 'Oven', category: 'Electrical fault',
    lines: [
      ['operator', 'Third time since six o’clock.', 1],
      ['helper', 'Which code is on the panel when it happens?', 7],
      ['operator', 'E14, then it clears itself.', 3],
      ['helper', 'E14 is the flame sensor. I clean it at the change of shift.', 4],
      ['leader', 'Please order a spare one too. We can’t have this in the week of the fair.', 30],
      ['helper', 'Ordered, it comes on Thursday.', 12],
    ],
  },
  { title: 'Compressor doesn’t start', problem: 'No sound at all when the button is pressed. The second one carries the plant alone.', item: 'Compressor 1', category: 'Electrical fault', lines: [] },
  { title: 'Seal of the brine pump', problem: 'Drips at the shaft since the weekend.', item: 'Brine pump', category: 'Leak', lines: [] },
]

/**
 * These requests concern whole lines, and none of their categories is used in the maintenance
 * requests above. The figures fit together here as well: bores measured at 12.03 and 12.04 match
 * the 0.03 mm of the problem only for a nominal size of 12 mm.
 */
export const productionStories: Story[] = [
  {
    title: 'Blanks run out at noon', problem: 'The pallet at the lathe holds 80 more blanks. The next one hasn’t come from the store.',
    item: 'Turning line 1', category: 'Missing material',
    lines: [
      ['operator', 'We have blanks until about 12:00.', 1],
      ['helper', 'The store says the truck is at the gate. I let them bring two pallets at once.', 6],
      ['operator', 'Good. Shall I go on with the 40 mm ones or change over?', 2],
      ['helper', 'Go on. The change-over is planned for tomorrow.', 3],
      ['operator', 'First pallet is here.', 35],
    ],
  },
  {
    title: 'Bores out of tolerance', problem: 'Four of the last twenty pieces are 0.03 mm too wide.', item: 'Milling line', category: 'Quality',
    lines: [
      ['operator', 'I have put them aside, they are marked with blue tape.', 2],
      ['helper', 'Measure one with the gauge from the lab, ours was due for calibration.', 8],
      ['operator', 'Same result: 12.03, 12.04, 12.03.', 11],
      ['helper', 'Then it is the tool. Change it and send me the first three pieces.', 2],
      ['leader', 'How many are with the customer already?', 15],
      ['helper', 'None, this order ships on Monday.', 1],
    ],
  },
  { title: 'Second person for the test bench', problem: 'The large pumps can’t be lifted by one person.', item: 'Pump assembly', category: 'Staff', lines: [] },
]

/** Titles of old closed requests, which fill several pages of lists. */
export const formerTitles = [
  'Door switch worn out', 'Display stays dark', 'Belt slips', 'Noise from the gearbox', 'Emergency stop doesn’t release', 'Light curtain dirty',
  'Pressure too low', 'Gripper opens late', 'Hose burst', 'Conveyor jams', 'Lamp broken', 'Sensor loses its signal',
]

/** Messages that are repeated to make a very long chat. */
export const smallTalk = [
  'Any news?', 'Not yet, I ask again.', 'The part is on its way.', 'It runs, but I keep an eye on it.', 'Reading: 6.2 bar.', 'Same as yesterday.',
  'I have tightened it again.', 'Thanks!', 'Who is on the late shift?', 'I’ll hand it over to them.', 'Quiet night, nothing to report.', 'The noise is back when it is cold.',
]
