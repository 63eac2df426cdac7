/* The names of the ten stems and the twelve branches, in their order and separated by spaces. */

/** `plain` is pinyin without tone marks. */
export const STEM_NAMES = {
  plain: 'jia yi bing ding wu ji geng xin ren gui',
  pinyin: 'jiǎ yǐ bǐng dīng wù jǐ gēng xīn rén guǐ',
  chinese: '甲 乙 丙 丁 戊 己 庚 辛 壬 癸',
  korean: '갑 을 병 정 무 기 경 신 임 계',
  vietnamese: 'giáp ất bính đinh mậu kỷ canh tân nhâm quý',
  russian: 'Цзя И Бин Дин У Цзи Гэн Синь Жэнь Гуй',
};

export const BRANCH_NAMES: typeof STEM_NAMES = {
  plain: 'zi chou yin mao chen si wu wei shen you xu hai',
  pinyin: 'zǐ chǒu yín mǎo chén sì wǔ wèi shēn yǒu xū hài',
  chinese: '子 丑 寅 卯 辰 巳 午 未 申 酉 戌 亥',
  korean: '자 축 인 묘 진 사 오 미 신 유 술 해',
  vietnamese: 'tí sửu dần mão thìn tị ngọ mùi thân dậu tuất hợi',
  russian: 'Цзы Чоу Инь Мао Чэнь Сы У Вэй Шэнь Ю Сюй Хай',
};
