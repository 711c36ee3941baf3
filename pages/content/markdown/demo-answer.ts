const PICTURE =
  "data:image/svg+xml,%3Csvg%20xmlns='http://www.w3.org/2000/svg'%20viewBox='0%200%20300%20160'%20width='300'%20height='160'%3E%3Cpath%20fill='%23a6d1fe'%20d='M0%200h300v160H0z'/%3E%3Ccircle%20cx='220'%20cy='60'%20r='26'%20fill='%23fee8da'/%3E%3Cpath%20d='M0%20120q75-40%20150%200t150%200v40H0z'%20fill='%23027ed8'/%3E%3C/svg%3E";

/** Answers that hold everything a message can show. */
export const demoAnswer = {
  en: `<think duration="5230" >
The user wants a weekend that is short on walking. I should compare the day ticket with single rides: \`if (rides &lt; 4)\`.

- Ferry: every hour
- Tram: closed on Sunday
</think>

# A weekend in the old harbour town

Two days are enough for the harbour, the hill and one long lunch. This plan costs about **€310 for two**, *ferry included*; see the [timetable](https://example.com/ferry) or https://example.com/tickets.

## The plan

1. **Saturday morning: the harbour.** Start at the fish market before nine.
2. **Saturday afternoon: the hill.**
   - Take the tram up at 2.30 pm
   - Walk down; the path is steep but shaded
3. **Sunday: the island.** Bring something warm[^wind].

> Book the ferry on Friday. On sunny Sundays the 10 o'clock boat is full by nine.

### What it costs

| Item | For two | Note |
| :--- | ---: | :--- |
| Guest house, two nights | €184 | breakfast included |
| Tram and ferry | €38 | day tickets |
| Lunch at the harbour | €56 | order the soup |
| **Total** | **€310** | |

A day ticket pays off from $n$ rides on; singles are $2 to $5 each:

$$
n = \\left\\lceil \\frac{p_{\\text{day}}}{p_{\\text{single}}} \\right\\rceil = \\left\\lceil \\frac{9.50}{2.60} \\right\\rceil = 4
$$

\`\`\`python
from math import ceil

def rides_until_worth_it(day_ticket: float, single: float) -> int:
    """The number of rides from which the day ticket is cheaper."""
    return ceil(day_ticket / single)  # 4 in the harbour town
\`\`\`

Run it with \`python rides.py\`; the script lies in [rides.py](sandbox:/workspace/plans/rides.py).

![The bay in the morning](${PICTURE})

#### Before you leave

- [x] Guest house
- [ ] Ferry tickets

---

<details>
<summary>If it rains</summary>

Visit the **maritime museum**, press <kbd>Play</kbd> and listen.

</details>

[^wind]: The deck is windy even in July.
`,
  'zh-Hans': `<think duration="5230" >
用户希望少走路。我需要比较日票和单程票：\`if (rides &lt; 4)\`。
</think>

# 海港老城的周末

两天足够看完海港、登上山顶，再吃一顿悠长的午餐。这份计划**两人约需 310 欧元**，*包含渡轮*；请看[时刻表](https://example.com/ferry)或 https://example.com/tickets。周末请提前订票。

## 行程

1. **周六上午：海港。**九点前从鱼市开始。
2. **周六下午：山顶。**
   - 下午两点半乘电车上山
   - 步行下山，路陡但有树荫
3. **周日：小岛。**带上保暖的衣服[^wind]。

> 请在周五预订渡轮。晴朗的周日，十点的船九点就满了。

### 费用

| 项目 | 两人 | 说明 |
| :--- | ---: | :--- |
| 民宿两晚 | €184 | 含早餐 |
| 电车和渡轮 | €38 | 日票 |
| **合计** | **€310** | |

乘坐 $n$ 次以上时日票更划算：

$$
n = \\left\\lceil \\frac{9.50}{2.60} \\right\\rceil = 4
$$

\`\`\`python
from math import ceil

def rides(day_ticket: float, single: float) -> int:
    return ceil(day_ticket / single)  # 结果是 4
\`\`\`

运行 \`python rides.py\`，脚本在 [rides.py](sandbox:/workspace/plans/rides.py)。

![清晨的海湾](${PICTURE})

- [x] 民宿
- [ ] 渡轮票

[^wind]: 即使在七月，甲板上风也很大。
`,
} as const;
