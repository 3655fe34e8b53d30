/**
 * Holds what the picker offers, written as blocks of text that are split at white space into
 * arrays once, when the module loads. `trim` comes first because a block begins and ends with a
 * line break, which would otherwise leave an empty string at both ends. The order in the text is
 * the order of the array. Two signs without a space between them would become one entry, which
 * picker.test.ts catches, along with duplicates and changed lengths.
 */
const list = (emoji: string) => emoji.trim().split(/\s+/)

/** The picker's pages, in their order. Emoji of the last years are left out: older phones draw boxes for them. */
export const emojiCategories = [
  {
    label: 'Smileys',
    icon: '😊',
    emoji: list(`
      😀 😃 😄 😁 😆 😅 🤣 😂 🙂 🙃 😉 😊 😇 🥰 😍 🤩 😘 😗 ☺️ 😚 😙 🥲 😋 😛
      😜 🤪 😝 🤑 🤗 🤭 🤫 🤔 🤐 🤨 😐 😑 😶 😏 😒 🙄 😬 🤥 😌 😔 😪 🤤 😴 😷
      🤒 🤕 🤢 🤮 🤧 🥵 🥶 🥴 😵 🤯 🤠 🥳 😎 🤓 🧐 🥸 😕 😟 🙁 ☹️ 😮 😯 😲 😳
      🥺 😦 😧 😨 😰 😥 😢 😭 😱 😖 😣 😞 😓 😩 😫 🥱 😤 😡 😠 🤬 😈 👿 🤡 💀
    `),
  },
  {
    label: 'People',
    icon: '👋',
    emoji: list(`
      👋 🤚 🖐️ ✋ 🖖 👌 🤏 ✌️ 🤞 🤟 🤘 🤙 👈 👉 👆 👇 ☝️ 👍 👎 ✊ 👊 🤛 🤜 👏
      🙌 👐 🤲 🤝 🙏 ✍️ 💅 🤳 💪 🦵 🦶 👂 👃 🧠 🦷 🦴 👀 👁️ 👅 👄 💋 👶 🧒 👦
      👧 🧑 👱 👨 🧔 👩 🙋 🤷 🤦 💃 🕺 👫 👭 👬 🧓 👴 👵
    `),
  },
  {
    label: 'Nature',
    icon: '🌿',
    emoji: list(`
      🐶 🐱 🐭 🐹 🐰 🦊 🐻 🐼 🐨 🐯 🦁 🐮 🐷 🐸 🐵 🐔 🐧 🐦 🐤 🦆 🦉 🐴 🦄 🐝
      🦋 🐌 🐞 🐢 🐙 🐠 🐬 🐳 🦭 🦔 🌵 🎄 🌲 🌳 🌴 🌱 🌿 🍀 🍁 🍂 🍃 🌷 🌹 🌺
      🌸 🌼 🌻 🌞 🌝 🌙 ⭐ 🌟 ✨ ⚡ 🔥 🌈 ☀️ ☁️ ❄️ 💨
    `),
  },
  {
    label: 'Food',
    icon: '🍕',
    emoji: list(`
      🍎 🍐 🍊 🍋 🍌 🍉 🍇 🍓 🍈 🍒 🍑 🥭 🍍 🥥 🥝 🍅 🍆 🥑 🥦 🥒 🌶️ 🌽 🥕 🥔
      🥐 🥖 🧀 🥚 🍳 🥞 🧇 🥓 🍗 🍔 🍟 🍕 🌭 🥪 🌮 🌯 🍝 🍜 🍲 🍣 🍤 🍚 🍦 🍰
      🎂 🍫 🍿 🍩 🍪 🍯 ☕ 🍵 🍷 🍸 🍹 🍺 🥂 🥗
    `),
  },
  {
    label: 'Travel',
    icon: '✈️',
    emoji: list(`
      🚗 🚕 🚙 🚌 🏎️ 🚓 🚑 🚒 🚚 🚜 🛵 🏍️ 🚲 🛴 🚨 🚃 🚋 🚞 🚄 🚂 🚆 🚇 🚊 🚉
      ✈️ 🛫 🛬 🚁 🚀 🛸 ⛵ 🚤 🛳️ ⛴️ 🚢 ⚓ ⛽ 🚦 🗺️ 🗿 🗽 🗼 🏰 🏯 🏟️ 🎡 🎢 🎠
      ⛲ 🏖️ 🏝️ 🌋 ⛰️ 🏔️ 🗻 🏕️ ⛺ 🏠 🏡 🏢 🏥 🏦 🏪 🏨
    `),
  },
  {
    label: 'Objects',
    icon: '💡',
    emoji: list(`
      ⌚ 📱 💻 ⌨️ 🖥️ 🖨️ 🖱️ 🕹️ 💽 💾 💿 📀 📼 📷 📸 📹 🎥 🎞️ 📞 ☎️ 📟 📠 📺 📻
      🎙️ 🧭 ⏱️ ⏰ 🕰️ ⌛ ⏳ 📡 🔋 🔌 💡 🔦 🕯️ 🧯 💸 💵 💳 💎 ⚖️ 🧰 🔧 🔨 🛠️ ⛏️
      🔩 ⚙️ 🧲 🔑 🗝️ 📿 💈 🔭 🔬 🩺 🌡️ 🧪 💊 🩹 🩸 💉
    `),
  },
  {
    label: 'Symbols',
    icon: '❤️',
    emoji: list(`
      ❤️ 🧡 💛 💚 💙 💜 🖤 🤍 🤎 💔 ❣️ 💕 💞 💓 💗 💖 💘 💝 💟 ☮️ ✝️ ☪️ 🕉️ ☸️
      ✡️ 🕎 ☯️ ☦️ 🛐 ⛎ ♈ ♉ ♊ ♋ ♌ ♍ ♎ ♏ ♐ ♑ ♒ ♓ 🎭 🎨 🎬 🎤 🎧 🎼
      🎹 🥁 🎷 🎺 🎸 🎻 🎲 ♟️ 🎯 🎳 🎮 🎰 🧩 🎵 🎶 🎚️
    `),
  },
]

/**
 * A sign may stand in several packs, as 💎 does in Love and Lumora, but only once within a pack.
 */
export const stickerPacks = [
  { name: 'Love', stickers: list('❤️ 💕 💗 😍 💌 🌹 💎 💘 💝 🥰 😘 💞') },
  { name: 'Celebration', stickers: list('🥂 🎉 ✨ 🎊 🌟 💫 🔥 🙏 🎈 🏆 🎁 🎂') },
  { name: 'Flirty', stickers: list('😊 😏 💋 👋 💅 🌸 🦋 😉 🌶️ 😈 👀 🍑') },
  { name: 'Lumora', stickers: list('💎 🌹 ❤️ 🥂 😍 ✨ 💌 🌟 👑 🦋 🥀 💍') },
]
